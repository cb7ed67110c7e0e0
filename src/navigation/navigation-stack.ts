import { computed, Directive, ElementRef, inject, signal } from '@angular/core';
import type { NavOptions } from '@ionic/core';

import { Mutex } from '@/core/async/mutex';

import { ActiveStack } from './active-stack';
import { PageLoader } from './page-loader';
import type { PageName, PageParameters, PlainPage } from './page-names';
import type { Page } from './pages/page';
import { blockTouchesDuring, pauseTaps } from './touches';
import type { PageCall } from './way-to';

/**
 * A stack of pages, the root's or a tab's: `<ion-nav appNavigationStack />`. A page gets its own stack with
 * `inject(NavigationStack)`; a modal page has none.
 */
@Directive({ selector: 'ion-nav[appNavigationStack]' })
export class NavigationStack {
  private readonly activeStack = inject(ActiveStack);
  private readonly pageLoader = inject(PageLoader);
  private readonly nav = inject<ElementRef<HTMLIonNavElement>>(ElementRef).nativeElement;
  private readonly open = signal<readonly Page[]>([]);
  private readonly shown = signal<Page | undefined>(undefined);
  private readonly mutex = new Mutex();

  /** From the bottom to the top. */
  readonly pages = this.open.asReadonly();
  readonly length = computed(() => this.open().length);
  readonly rootPage = computed(() => this.open().at(0));
  /** The visible page, from the moment that it starts to come in. */
  readonly currentPage = this.shown.asReadonly();

  constructor() {
    const isRoot = !inject(NavigationStack, { optional: true, skipSelf: true });
    if (isRoot) this.activeStack.root.set(this);
  }

  push(...[name, params = {}]: PageCall): Promise<void> {
    return this.pushAt(Infinity, name, params);
  }

  /** The new page replaces the one at `index` and all above it, once it has come in. */
  pushAt<N extends PageName>(
    index: number,
    name: N,
    params: PageParameters[N],
    options?: NavOptions,
  ): Promise<void> {
    return this.inTurn(async () => {
      await this.nav.push(await this.pageLoader.load(name), givenParameters(params), { ...options });
      const start = Math.max(index, 0);
      const below = this.length() - 1;
      if (below > start) await this.nav.removeIndex(start, below - start);
    });
  }

  /** Does nothing on the last page: a stack is never empty again. */
  pop(): Promise<void> {
    return this.inTurn(async () => this.length() > 1 && this.nav.pop());
  }

  /** Removes this page. Does nothing if it is gone already. */
  close(page: Page): Promise<void> {
    return this.inTurn(async () => {
      const index = this.open().indexOf(page);
      if (index >= 0 && this.length() > 1) await this.nav.removeIndex(index, 1);
    });
  }

  setRoot<N extends PlainPage>(name: N, params?: PageParameters[N], options?: NavOptions): Promise<void> {
    return this.inTurn(async () =>
      this.nav.setRoot(await this.pageLoader.load(name), givenParameters(params), { ...options }),
    );
  }

  /** Removes the page at `start` and all above it, also those that are still coming in. */
  remove(start: number): Promise<void> {
    return this.inTurn(async () => {
      const count = this.length() - start;
      if (count > 0) await this.nav.removeIndex(start, count);
    });
  }

  /** Another tab is selected. */
  leave() {
    this.shown()?.dispatchViewEvent('ionViewWillLeave');
  }

  /** The stack's tab is selected, which brings its first page the first time. */
  async enter(rootPage: PlainPage): Promise<void> {
    if (!this.length()) return this.setRoot(rootPage);
    this.shown()?.dispatchViewEvent('ionViewWillEnter');
    this.shown()?.dispatchViewEvent('ionViewDidEnter');
  }

  /** Completes when all changes requested so far are made. */
  idle(): Promise<void> {
    return this.mutex.run(() => Promise.resolve());
  }

  pageOpened(page: Page) {
    this.open.update((pages) => [...pages, page]);
  }

  pageShown(page: Page) {
    this.shown.set(page);
    if (this.activeStack.isInSight(this)) pauseTaps();
  }

  pageClosed(page: Page) {
    this.open.update((pages) => pages.filter((other) => other !== page));
    if (this.shown() === page) this.shown.set(undefined);
  }

  private async inTurn(change: () => Promise<unknown>): Promise<void> {
    await blockTouchesDuring(this.nav, () => this.mutex.run(change));
  }
}

/** Without parameters that are `undefined`: they would override the inputs' defaults. */
export function givenParameters(params: object = {}): Record<string, unknown> {
  return Object.fromEntries(Object.entries(params).filter(([, value]) => value !== undefined));
}
