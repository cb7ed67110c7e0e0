/*
 * Lists the menu's entries and carries out what each of them does, from opening a page to leaving
 * for a website or another app. Most of the logic is in the sign-out: it counts the records that
 * haven't been sent, names them in the question, tries for a limited time to send the user's own,
 * and then publishes an event. Clearing the session is left to whoever listens to that event. The
 * entries that stay in the app share one way of closing the menu and pushing a page.
 */
import { afterNextRender, Component, inject } from '@angular/core';
import { IonMenu } from '@ionic/angular/ion-menu';

import { IconComponent } from '@/components/icon/icon.component';
import { MenuComponent, type MenuEntry } from '@/components/menu/menu.component';
import { appConfig } from '@/core/configuration/app-config';
import { EventService } from '@/core/events/event.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { OpenAppService } from '@/navigation/launch/open-app.service';
import { NavigationService } from '@/navigation/navigation.service';
import type { PlainPage } from '@/navigation/page-names';
import { CommunityService } from '@/navigation/portal/community.service';
import { OpenWebService } from '@/navigation/portal/open-web.service';
import { WebSettingsService } from '@/navigation/portal/web-settings.service';
import { PlatformService } from '@/platform/platform.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';
import { RefreshService } from '@/server/feed/refresh.service';
import { SettingsService } from '@/server/settings/settings.service';
import { NetworkService } from '@/server/network/network.service';

import { lostWaitingTexts, ownWaitingText } from '../waiting-records';

/** In milliseconds: how long a sign-out waits for queued records to be sent. */
const maxWait = 10_000;

const door = 'M11 4H5v16h6M9 12h11m-4-4 4 4-4 4';

/** The menu with settings, feedback, the co-operative's websites and apps, and the sign-out. */
@Component({
  selector: 'app-side-menu',
  imports: [IconComponent, IonMenu, MenuComponent],
  templateUrl: './side-menu.component.html',
  styleUrl: './side-menu.component.css',
})
export class SideMenuComponent {
  private readonly alertService = inject(AlertService);
  private readonly communityService = inject(CommunityService);
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly networkService = inject(NetworkService);
  private readonly openAppService = inject(OpenAppService);
  private readonly openWebService = inject(OpenWebService);
  private readonly refreshService = inject(RefreshService);
  private readonly settingsService = inject(SettingsService);
  private readonly spinnerService = inject(SpinnerService);
  private readonly webSettingsService = inject(WebSettingsService);

  /**
   * Holds the sign-out in progress, from the first tap until the user declines or the event is
   * published. It is undefined at other times.
   */
  private loggingOut?: Promise<void>;
  protected readonly door = door;
  protected readonly settings = live({ load: () => this.settingsService.loadSettings() });
  /**
   * The entries are built once, while the component is created, which is also why inject may be
   * called within the list. The choose functions look up their services at the tap.
   */
  protected readonly entries: readonly MenuEntry[] = [
    { text: 'Settings', choose: () => this.openPage('SettingsLandingPage') },
    { text: 'Send Feedback', choose: () => this.openFeedbackPage() },
    { text: 'Quenlow Website', isOutside: true, choose: () => this.openQuenlowWebsite() },
    { text: 'Vantelle Webpage', isOutside: true, choose: () => this.openVantelleWebpage() },
    // A browser can't open apps.
    ...(inject(PlatformService).isDevice()
      ? [
          {
            text: 'Kestrow App',
            image: 'assets/imgs/kestrow-icon.svg',
            isOutside: true,
            choose: () => this.openKestrowApp(),
          },
          {
            text: 'Ostrel App',
            image: 'assets/imgs/ostrel-icon.svg',
            isOutside: true,
            choose: () => this.openOstrelApp(),
          },
        ]
      : []),
  ];

  constructor() {
    // The menu may have been asked for before it was there. It can be opened once it has been
    // rendered, so the request is looked up then and not in the constructor itself.
    afterNextRender(() => {
      if (this.navigationService.isMenuAwaited()) void this.navigationService.openMenu();
    });
  }

  protected async openPage(page: PlainPage) {
    // Not awaited, so the page is pushed while the menu is still closing.
    void this.navigationService.closeMenu();
    await this.navigationService.push(page);
  }

  /** A second tap has no effect while the first one still counts the queued records. */
  protected logout(): Promise<void> {
    // The promise is stored in the same step that starts the work, so a second tap gets the first
    // one's promise instead of a second dialog. Clearing it in finally covers a yes, a no and a
    // failure, and a later tap asks again with fresh counts.
    return (this.loggingOut ??= this.confirmLogout().finally(() => (this.loggingOut = undefined)));
  }

  private async confirmLogout() {
    // Counted before the question, as the text depends on it. This number covers what this user
    // can still send; the records left behind are counted separately below.
    const queued = await this.farmService.countQueuedChanges();
    // Each text becomes a paragraph. With 2 queued records and none left behind there are two: the
    // question and the sentence on the 2 records. With nothing waiting the question stands alone.
    const texts = [
      'Are you sure you want to log out?',
      ...(queued ? [ownWaitingText(queued)] : []),
      ...lostWaitingTexts(await this.farmService.countLeftBehind()),
    ];
    const isConfirmed = await this.alertService.confirm(
      {
        modalTitle: 'LOG OUT',
        modalMessage: texts.join('\n\n'),
        confirmText: 'Yes',
        cancelText: 'No, keep me logged in',
      },
      true,
    );
    // A no ends it here: nothing is sent and the queue stays as it was.
    if (!isConfirmed) return;
    // Sending has to come before the event, while the user is still signed in. Records left behind
    // don't lead here, as this user can't send them.
    if (queued) await this.sendQueued();
    this.eventService.publish('user:logout-initiated', true);
  }

  /** Never fails, so that the user can sign out in any case. */
  private async sendQueued() {
    // Without a connection there is nothing to wait for, and the records stay queued.
    if (await this.networkService.isOfflineNow()) return;
    await this.spinnerService.showSpinnerSendingChanges();
    // The catch belongs to the refresh itself and not to the race. A failure that comes after the
    // time limit is therefore still handled, and one before it ends the wait early.
    const sent = this.refreshService.refresh().catch((failure: unknown) => console.error(failure));
    // Whichever is first ends the wait: a refresh of 3 seconds takes 3, a silent server 10. The
    // race doesn't stop the refresh, which may go on after the sign-out has continued.
    await Promise.race([sent, new Promise((resolve) => setTimeout(resolve, maxWait))]);
    await this.spinnerService.dismissSpinner();
  }

  private async openFeedbackPage() {
    // Asked at each tap. Offline, the user gets a message and the page isn't opened.
    const isOffline = await this.networkService.isOfflineNow();
    if (isOffline) await this.alertService.info(appConfig.messages.deviceOffline);
    else await this.openPage('FeedbackPage');
  }

  private async openQuenlowWebsite() {
    this.gaService.trackEvent('LaunchWebApp');
    await this.openWebService.openQuenlowBusiness(this.webSettingsService.getPathQuenlowBusinessDashboard());
  }

  private async openVantelleWebpage() {
    await this.communityService.openUrlAndLogin(async () => {
      // The address is fetched before the menu closes, so the menu stays open if fetching it
      // fails.
      const address = await this.communityService.getVantelleWebpageUrl();
      await this.navigationService.closeMenu();
      return address;
    }, 'VantelleWebpage');
  }

  private async openKestrowApp() {
    this.gaService.trackEvent('OpenKestrow');
    await this.navigationService.closeMenu();
    // There may be no current farm. The app is then opened with an undefined id.
    const farm = await this.farmService.loadCurrentFarmSummary();
    await this.openAppService.openKestrowApp('default', farm?.id);
  }

  private async openOstrelApp() {
    this.gaService.trackEvent('OpenOSR');
    await this.navigationService.closeMenu();
    await this.openAppService.openOstrelApp('default');
  }
}
