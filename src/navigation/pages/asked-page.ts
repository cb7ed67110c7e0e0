import { DestroyRef, Directive, inject, input } from '@angular/core';

import type { Answered, AskedPageName, AskedPages } from '../asked-pages';
import { HiddenTabsBasePage } from './hidden-tabs-base-page';

/** A page that is opened for a result: `export class WindPage extends AskedPage<'WindPage'>`. */
@Directive()
export abstract class AskedPage<N extends AskedPageName> extends HiddenTabsBasePage {
  readonly answered = input<Answered<N>>();

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => this.answered()?.());
  }

  /** Hands over the result before the page closes: the focus then depends on what it has changed. */
  protected close(answer: AskedPages[N]['result']) {
    this.answered()?.(answer);
    void this.leave();
  }
}
