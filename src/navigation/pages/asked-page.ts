import { DestroyRef, Directive, inject, input } from '@angular/core';

import type { Answered, AskedPageName, AskedPages } from '../asked-pages';
import { NavigationStack } from '../navigation-stack';
import { HiddenTabsBasePage } from './hidden-tabs-base-page';

/** A page that is opened for a result: `export class WindPage extends AskedPage<'WindPage'>`. */
@Directive()
export abstract class AskedPage<N extends AskedPageName> extends HiddenTabsBasePage {
  readonly answered = input<Answered<N>>();

  private readonly askedBy = inject(NavigationStack, { optional: true })?.currentPage();

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => this.answered()?.());
  }

  override async loadFarmId() {
    return this.askedBy?.loadFarmId?.();
  }

  /** Hands over the result before the page closes: the focus then depends on what it has changed. */
  protected close(answer: AskedPages[N]['result']) {
    this.answered()?.(answer);
    void this.leave();
  }
}
