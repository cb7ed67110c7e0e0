import { inject, Injectable, Injector } from '@angular/core';
import { MenuController } from '@ionic/angular/menu-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import type { NavOptions } from '@ionic/core';

import type { AnalyticsEvent } from '@/core/analytics/analytics-names';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { ActiveStack } from './active-stack';
import { AppUtilService } from './app-util.service';
import { type ModalName, type Modals, OpenModal, type Tone } from './modals';
import { givenParameters, type NavigationStack } from './navigation-stack';
import { PageLoader } from './page-loader.service';
import type { PageName, ParametersOf } from './page-names';
import { pageInside } from './pages/page';

/** Opens pages by their names. Pages count from 0 at the bottom of a stack. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly activeStack = inject(ActiveStack);
  private readonly appUtilService = inject(AppUtilService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly injector = inject(Injector);
  private readonly menuController = inject(MenuController);
  private readonly modalController = inject(ModalController);
  private readonly pageLoader = inject(PageLoader);

  /** Menus ask before they offer a way to a page. */
  pageExists(name: PageName): boolean {
    return this.pageLoader.has(name);
  }

  /** Opens a page on the stack that the person is on. */
  push<N extends PageName>(name: N, params?: ParametersOf<N>, options?: NavOptions): Promise<void> {
    return this.getActiveNavController().push(name, params, options);
  }

  /** Leaves the page on top of the stack that the person is on. */
  pop(): Promise<void> {
    return this.getActiveNavController().pop();
  }

  /** Gives the modal page's one answer, or nothing, and nothing always means no. */
  async openModal<N extends ModalName>(
    name: N,
    params: Modals[N]['takes'],
    tone: Tone = 'primary',
  ): Promise<Modals[N]['gives'] | undefined> {
    const wayOut: OpenModal<N> = { close: async (answer) => void (await modal.dismiss(answer)) };
    const modal = await this.modalController.create({
      component: await this.pageLoader.load(name),
      componentProps: givenParameters(params),
      cssClass: tone,
      // What the back key can't close, a touch beside it can't either.
      canDismiss: async (_answer, role) => role !== 'backdrop' || pageInside(modal)?.canGoBack?.() !== false,
      injector: Injector.create({
        providers: [{ provide: OpenModal, useValue: wayOut }],
        parent: this.injector,
      }),
    });
    const closing = modal.onWillDismiss<Modals[N]['gives']>();
    await modal.present();
    return (await closing).data;
  }

  /** Makes a page the app's only one, after closing what lies over the old ones. */
  async setRoot<N extends PageName>(
    name: N,
    analyticsEvent?: AnalyticsEvent,
    params?: ParametersOf<N>,
  ): Promise<void> {
    if (analyticsEvent) this.gaService.trackEvent(analyticsEvent);
    await this.appUtilService.dismissAnyOverlayOrModalView();
    await this.closeMenu();
    await this.rootStack().setRoot(name, params);
  }

  /** [A, B, C] becomes [A, B, new]. */
  replaceCurrentPage<N extends PageName>(
    stack: NavigationStack,
    name: N,
    params?: ParametersOf<N>,
  ): Promise<void> {
    return this.pushPageDirectlyAtOffset(stack, name, params, undefined, 0);
  }

  /** [A, B, C, D] becomes [A, B, new]. */
  pushPageDirectlyOntoListPage<N extends PageName>(
    stack: NavigationStack,
    name: N,
    params?: ParametersOf<N>,
  ): Promise<void> {
    return this.pushPageDirectlyAtIndex(stack, name, params, undefined, 2);
  }

  /** Counted from the top page: 0 replaces it, -1 replaces it and the one beneath. */
  pushPageDirectlyAtOffset<N extends PageName>(
    stack: NavigationStack,
    name: N,
    params: ParametersOf<N> | undefined,
    options: NavOptions | undefined,
    offset: number,
  ): Promise<void> {
    return this.pushPageDirectlyAtIndex(stack, name, params, options, stack.length() - 1 + offset);
  }

  /** The new page takes the place of the one at `index` and of all above it. */
  pushPageDirectlyAtIndex<N extends PageName>(
    stack: NavigationStack,
    name: N,
    params: ParametersOf<N> | undefined,
    options: NavOptions | undefined,
    index: number,
  ): Promise<void> {
    return stack.pushAt(index, name, params, options);
  }

  popPagesAboveStackLength(stack: NavigationStack, length: number): Promise<void> {
    return stack.remove(length, stack.length());
  }

  /** The selected tab's stack, or the root's while there are no tabs. */
  getActiveNavController(): NavigationStack {
    return this.activeStack.current() ?? this.rootStack();
  }

  /** True when it was open. */
  closeMenu(): Promise<boolean> {
    return this.menuController.close();
  }

  private rootStack(): NavigationStack {
    const stack = this.activeStack.root();
    if (!stack) throw new Error('No page can be opened before the app has its root stack.');
    return stack;
  }
}
