import { inject, Injectable } from '@angular/core';
import type { NavOptions } from '@ionic/core';

import type { ModalName, Modals, Tone } from './modals';
import type { NavigationStack } from './navigation-stack';
import { PageLoader } from './page-loader.service';
import type { PageName, ParametersOf } from './page-names';

/** Opens pages by their names. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly pageLoader = inject(PageLoader);

  /** Menus ask before they offer a way to a page. */
  pageExists(name: PageName): boolean {
    return this.pageLoader.has(name);
  }

  /** Opens a page on the stack that the person is on. */
  push<N extends PageName>(_name: N, _params?: ParametersOf<N>, _options?: NavOptions): Promise<void> {
    throw new Error('not built yet');
  }

  /** Leaves the page on top of the stack that the person is on. */
  pop(): Promise<void> {
    throw new Error('not built yet');
  }

  /** Gives the modal page's one answer, or nothing, and nothing always means no. */
  openModal<N extends ModalName>(
    _name: N,
    _params: Modals[N]['takes'],
    _tone?: Tone,
  ): Promise<Modals[N]['gives'] | undefined> {
    throw new Error('not built yet');
  }

  /** Makes a page the app's only one, after closing what lies over the old ones. */
  setRoot<N extends PageName>(_name: N, _analyticsEvent?: string, _params?: ParametersOf<N>): Promise<void> {
    throw new Error('not built yet');
  }

  /** [A, B, C] becomes [A, B, new]. */
  replaceCurrentPage<N extends PageName>(
    _stack: NavigationStack,
    _name: N,
    _params?: ParametersOf<N>,
  ): Promise<void> {
    throw new Error('not built yet');
  }

  /** [A, B, C, D] becomes [A, B, new]. */
  pushPageDirectlyOntoListPage<N extends PageName>(
    _stack: NavigationStack,
    _name: N,
    _params?: ParametersOf<N>,
  ): Promise<void> {
    throw new Error('not built yet');
  }

  /** Counted from the top page: 0 replaces it, -1 replaces it and the one beneath. */
  pushPageDirectlyAtOffset<N extends PageName>(
    _stack: NavigationStack,
    _name: N,
    _params: ParametersOf<N>,
    _options: NavOptions | undefined,
    _offset: number,
  ): Promise<void> {
    throw new Error('not built yet');
  }

  /** The new page takes the place of the one at `index` and of all above it. */
  pushPageDirectlyAtIndex<N extends PageName>(
    _stack: NavigationStack,
    _name: N,
    _params: ParametersOf<N>,
    _options: NavOptions | undefined,
    _index: number,
  ): Promise<void> {
    throw new Error('not built yet');
  }

  popPagesAboveStackLength(_stack: NavigationStack, _length: number): Promise<void> {
    throw new Error('not built yet');
  }

  /** The selected tab's stack, or the root's while there are no tabs. */
  getActiveNavController(): NavigationStack {
    throw new Error('not built yet');
  }

  closeMenu(): Promise<void> {
    throw new Error('not built yet');
  }
}
