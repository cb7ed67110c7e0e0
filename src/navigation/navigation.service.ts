import { computed, effect, inject, Injectable, Injector, signal } from '@angular/core';
import { MenuController } from '@ionic/angular/menu-controller';
import type { NavOptions } from '@ionic/core';

import { Mutex } from '@/core/async/mutex';
import type { AnalyticsEvent } from '@/core/analytics/analytics-names';
import { EventService } from '@/core/events/event.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { UpgradeAppService } from '@/server/settings/upgrade-app.service';
import { EulaService } from '@/server/session/eula.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { ActiveStack } from './active-stack';
import { AppUtilService } from './app-util.service';
import type { AskedPageName, AskedPages } from './asked-pages';
import { ModalOpener } from './modal-opener';
import type { ModalName, Modals, Tone } from './modals';
import type { NavigationStack } from './navigation-stack';
import type { PageName, PageParameters, PlainPage } from './page-names';
import { OpenPages } from './pages/open-pages';
import { StartupPageService } from './start/startup-page.service';
import { pauseTaps } from './touches';
import type { PageCall } from './way-to';

/** Opens pages by their names, the first one included. Pages count from 0 at the bottom of a stack. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  readonly isMenuAwaited = signal(false);

  private readonly activeStack = inject(ActiveStack);
  private readonly appUtilService = inject(AppUtilService);
  private readonly eulaService = inject(EulaService);
  private readonly eventService = inject(EventService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly injector = inject(Injector);
  private readonly menuController = inject(MenuController);
  private readonly modalOpener = inject(ModalOpener);
  private readonly openPages = inject(OpenPages);
  private readonly startupPageService = inject(StartupPageService);
  private readonly upgradeAppService = inject(UpgradeAppService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly upgradeDemands = new Mutex();
  private rootName?: PageName;

  /** True while a page or dialog has unsaved input (it refuses the back key). Nothing may navigate away from it. */
  readonly isFillingIn = computed(() => this.openPages.all().some((page) => page.canGoBack?.() === false));

  /** Closes the pages that save their input by themselves. Returns false if any other page has unsaved input. */
  async leaveSaved(): Promise<boolean> {
    const holding = this.openPages.all().filter((page) => page.canGoBack?.() === false);
    if (!holding.every((page) => page.leaveSaved)) return false;
    for (const page of holding) if (!(await page.leaveSaved!())) return false;
    return true;
  }

  /** Completes when the app has its first page. */
  async initialize(): Promise<void> {
    this.eventService.subscribe('user:logout-completed', (reason) => void this.leaveAfterLogout(reason));
    this.eventService.subscribe('user:essential-upgrade', () => void this.demandUpgrade());
    this.eventService.subscribe('user:recommended-upgrade', () => void this.recommendUpgrade());
    this.eventService.subscribe('user:upgrade-not-required', () => void this.leaveUpgrade());
    await this.navigateOnStartup();
  }

  /** Opens the page that comes next on the way to the tabs. */
  async navigateOnStartup(skipUpgradeCheck = false): Promise<void> {
    const upgrade = skipUpgradeCheck ? 'notRequired' : await this.upgradeAppService.getUpgradeLevel();
    const page = await this.startupPageService.loadStartupPage(upgrade);
    // Somebody may be signing in there.
    if (page === 'LoginPage' && this.rootName === page) return;
    await this.setRoot(page, skipUpgradeCheck ? undefined : this.upgradeEvent(page));
  }

  async navigateAfterCustomUrlLaunch(destination: string): Promise<void> {
    if (!(await this.isLaunchNavigationAllowed())) {
      console.log('NavigationService: the user is not fully logged in, so the launch link leads nowhere');
      return;
    }
    if (destination === 'support-milk') {
      this.eventService.publish('supportMilk:open');
    } else if (destination === 'dashboard-milk') {
      await this.setRoot('TabsPage', undefined, { initialTabIndex: 0 });
    } else {
      if (destination !== 'default') console.warn(`NavigationService: unknown destination ${destination}`);
      await this.setRoot('TabsPage');
    }
  }

  async isLaunchNavigationAllowed(): Promise<boolean> {
    const session = await this.userSessionService.loadSession();
    return Boolean(session && (await this.eulaService.hasAcceptedEula(session.userID)));
  }

  /** Nothing leads past the page that demands an upgrade. */
  isUpgradeDemanded(): boolean {
    return this.rootName === 'UpgradeAppPage';
  }

  /** Completes as soon as no page has unsaved input. */
  entriesDone(): Promise<void> {
    return new Promise((resolve) => {
      const watch = effect(
        () => {
          if (this.isFillingIn()) return;
          watch.destroy();
          resolve();
        },
        { injector: this.injector },
      );
    });
  }

  /** Opens a page on the current stack. */
  push(...page: PageCall): Promise<void> {
    return this.getActiveNavController().push(...page);
  }

  /** Closes the page on top of the current stack. */
  pop(): Promise<void> {
    return this.getActiveNavController().pop();
  }

  /** Opens a page and returns its first result, or `undefined` if it is left without one. */
  ask<N extends AskedPageName>(
    name: N,
    params: AskedPages[N]['params'],
  ): Promise<AskedPages[N]['result'] | undefined> {
    return new Promise((answered, reject) => {
      this.push(...([name, { ...params, answered }] as unknown as PageCall)).catch(reject);
    });
  }

  /** Returns the dialog's result. `undefined` always means no. */
  openModal<N extends ModalName>(
    name: N,
    params: Modals[N]['params'],
    tone: Tone = 'primary',
  ): Promise<Modals[N]['result'] | undefined> {
    return this.modalOpener.open(name, params, tone);
  }

  /** Closes dialogs, pop-ups and the menu. */
  async uncoverPages(): Promise<void> {
    await this.appUtilService.dismissAnyOverlayOrModalView();
    await this.closeMenu();
  }

  /** Makes a page the app's only one, after closing what lies over the old ones. */
  async setRoot<N extends PlainPage>(
    name: N,
    analyticsEvent?: AnalyticsEvent,
    params?: PageParameters[N],
  ): Promise<void> {
    if (analyticsEvent) this.gaService.trackEvent(analyticsEvent);
    await this.uncoverPages();
    // Since the page was chosen, its user may have been signed out.
    const isForNobody = this.rootName === 'LoginPage' && !(await this.userSessionService.loadSession());
    if (isForNobody && name !== 'LoginPage' && name !== 'UpgradeAppPage') return;
    this.rootName = name;
    await this.rootStack().setRoot(name, params);
  }

  /** The offset counts from the top page: 0 replaces it, -1 replaces it and the one below. */
  pushPageDirectlyAtOffset<N extends PageName>(
    stack: NavigationStack,
    name: N,
    params: PageParameters[N],
    options: NavOptions | undefined,
    offset: number,
  ): Promise<void> {
    return this.pushPageDirectlyAtIndex(stack, name, params, options, stack.length() - 1 + offset);
  }

  /** The new page replaces the one at `index` and all above it. */
  pushPageDirectlyAtIndex<N extends PageName>(
    stack: NavigationStack,
    name: N,
    params: PageParameters[N],
    options: NavOptions | undefined,
    index: number,
  ): Promise<void> {
    return stack.pushAt(index, name, params, options);
  }

  popPagesAboveStackLength(stack: NavigationStack, length: number): Promise<void> {
    return stack.remove(length);
  }

  /** The selected tab's stack, or the root's while there are no tabs. */
  getActiveNavController(): NavigationStack {
    return this.activeStack.current() ?? this.rootStack();
  }

  /** The menu loads after the first page. If it isn't there yet, `isMenuAwaited` loads it, and it opens then. */
  async openMenu(): Promise<void> {
    pauseTaps();
    const menu = await this.menuController.get();
    this.isMenuAwaited.set(!menu);
    await menu?.open();
  }

  /** Returns true if it was open. Waits for its animation first: while that runs, the menu wouldn't close. */
  async closeMenu(): Promise<boolean> {
    pauseTaps();
    while (await this.menuController.isAnimating()) await new Promise(requestAnimationFrame);
    return this.menuController.close();
  }

  private async leaveAfterLogout(reason?: string | null): Promise<void> {
    if (!this.isUpgradeDemanded()) await this.setRoot('LoginPage', 'Logout');
    await this.gaService.setCollectionEnabled(false);
    if (reason) await this.openModal('OkModalPage', { modalMessage: reason });
  }

  /** Waits for unsaved input. The page opens once, however often the upgrade is demanded meanwhile. */
  private demandUpgrade(): Promise<void> {
    return this.upgradeDemands.run(async () => {
      await this.entriesDone();
      if (!this.isUpgradeDemanded()) await this.navigateOnStartup();
    });
  }

  /** Not while a dialog is open or input is unsaved: then a later check recommends it. */
  private async recommendUpgrade(): Promise<void> {
    const isBusy = this.isFillingIn() || this.appUtilService.getCurrentModalView();
    if (!isBusy && !this.isUpgradeAdvised()) await this.navigateOnStartup();
  }

  private async leaveUpgrade(): Promise<void> {
    if (this.isUpgradeDemanded() || this.isUpgradeAdvised()) await this.navigateOnStartup();
  }

  private isUpgradeAdvised(): boolean {
    return this.rootName === 'RecommendedUpgradeAppPage';
  }

  /** The analytics event for an upgrade page that opens, or closes because no upgrade is needed any more. */
  private upgradeEvent(next: PageName): AnalyticsEvent | undefined {
    if (next === 'UpgradeAppPage') return 'UpgradeAppEssentialUpgrade';
    if (next === 'RecommendedUpgradeAppPage') return 'UpgradeAppRecommendedUpgrade';
    const isLeft = this.isUpgradeDemanded() || this.isUpgradeAdvised();
    return isLeft ? 'UpgradeAppDismissEssentialUpgrade' : undefined;
  }

  private rootStack(): NavigationStack {
    const stack = this.activeStack.root();
    if (!stack) throw new Error('No page can be opened before the app has its root stack.');
    return stack;
  }
}
