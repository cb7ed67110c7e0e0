import { DestroyRef, Directive, inject, input } from '@angular/core';

import type { Answered, AskedPageName, AskedPages } from '../asked-pages';
import { HiddenTabsBasePage } from './hidden-tabs-base-page';

/** A page that is opened for an answer: `export class WindPage extends AskedPage<'WindPage'>`. */
@Directive()
export abstract class AskedPage<N extends AskedPageName> extends HiddenTabsBasePage {
  readonly answered = input<Answered<N>>();

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => this.answered()?.());
  }

  /** Whoever asked has the answer before the page leaves, since the focus goes on from it. */
  protected close(answer: AskedPages[N]['result']) {
    this.answered()?.(answer);
    void this.leave();
  }
}
