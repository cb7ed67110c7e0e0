/*
 * Brings the app from an empty shell to its first page, then fetches data and files in the
 * background. MyApp calls initialize() once and hides the splash screen when it completes. The
 * awaited steps run strictly one after another, and if one rejects, those after it don't run. The
 * refresh comes last and isn't part of that promise; when it is done, loadWholeApp() loads the
 * remaining pages and has the files stored.
 */
import { inject, Injectable } from '@angular/core';

import { idle } from '@/core/async/idle';
import { appConfig } from '@/core/configuration/app-config';
import { AppInfoService } from '@/core/device/app-info.service';
import { AppVersionService } from '@/core/device/app-version.service';
import { KeyboardSizingService } from '@/core/device/keyboard-sizing.service';
import { ScreenOrientationService } from '@/core/device/screen-orientation.service';
import { StatusBarService } from '@/core/device/status-bar.service';
import { EventService } from '@/core/events/event.service';
import { BackButtonService } from '@/navigation/back-button.service';
import { CustomUrlSchemeService } from '@/navigation/launch/custom-url-scheme.service';
import { NavigationService } from '@/navigation/navigation.service';
import { PageLoader } from '@/navigation/page-loader';
import { WebSettingsService } from '@/navigation/portal/web-settings.service';
import { keepFilesForOffline } from '@/platform/offline-files';
import { unattended } from '@/platform/phone';
import { FileDownloadService } from '@/server/documents/file-download.service';
import { ClientSettingsService } from '@/server/settings/client-settings.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { CatchUpService } from '@/server/network/catch-up.service';
import { NetworkService } from '@/server/network/network.service';
import { MhcLaunchService } from '@/features/mhc/mhc-launch.service';
import { NotificationSettingsService } from '@/server/push/notification-settings.service';
import { PushNotificationService } from '@/server/push/push-notification.service';
import { EulaService } from '@/server/session/eula.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { LocalSettingsService } from '@/server/storage/local-settings.service';

import { ResumeService } from './resume.service';

/** Starts the app's services, in an order in which each can rely on those before it. */
@Injectable({ providedIn: 'root' })
export class AppStartupService {
  /**
   * Angular creates the injected services along with this class, so their constructors have run
   * before initialize() calls the first of them.
   */
  private readonly appInfoService = inject(AppInfoService);
  private readonly appVersionService = inject(AppVersionService);
  private readonly backButtonService = inject(BackButtonService);
  private readonly catchUpService = inject(CatchUpService);
  private readonly clientSettingsService = inject(ClientSettingsService);
  private readonly customUrlSchemeService = inject(CustomUrlSchemeService);
  private readonly eulaService = inject(EulaService);
  private readonly eventService = inject(EventService);
  private readonly fileDownloadService = inject(FileDownloadService);
  private readonly keyboardSizingService = inject(KeyboardSizingService);
  private readonly localSettingsService = inject(LocalSettingsService);
  private readonly mhcLaunchService = inject(MhcLaunchService);
  private readonly navigationService = inject(NavigationService);
  private readonly networkService = inject(NetworkService);
  private readonly notificationSettingsService = inject(NotificationSettingsService);
  private readonly pageLoader = inject(PageLoader);
  private readonly pushNotificationService = inject(PushNotificationService);
  private readonly refreshService = inject(RefreshService);
  private readonly resumeService = inject(ResumeService);
  private readonly screenOrientationService = inject(ScreenOrientationService);
  private readonly statusBarService = inject(StatusBarService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly webSettingsService = inject(WebSettingsService);

  /** Completes when the first page is shown. */
  async initialize(): Promise<void> {
    // These two come before the first await, so they run in the same turn as the call of
    // initialize().
    this.pushNotificationService.initialize();
    this.notificationSettingsService.initialize();
    await this.appInfoService.initialize();
    // Awaited, so that the services from here on start with the local settings already
    // initialized.
    await this.localSettingsService.initialize(
      appConfig.storageOverallName,
      appConfig.storageLocalSettingsStoreName,
    );
    this.keyboardSizingService.initialize();
    this.networkService.initialize();
    this.catchUpService.initialize();
    await this.appVersionService.initialize();
    this.clientSettingsService.initialize();
    this.resumeService.initialize();
    this.fileDownloadService.initialize();
    this.backButtonService.initialize();
    this.statusBarService.initialize();
    // Navigation starts only after this has completed, as the page to begin with may be the
    // EulaPage, which the page table holds ready.
    await this.eulaService.initialize();
    this.webSettingsService.initialize();
    await this.navigationService.initialize();
    await this.customUrlSchemeService.initialize();
    // Comes after navigation is initialized, since a link can ask for a page of its own. The spec
    // covers this with a link that leads to a login question while the download still takes place.
    await this.customUrlSchemeService.checkLaunchParametersOnStartOrResume();
    this.mhcLaunchService.navigateIfLaunchedFromMhcNotification();
    this.screenOrientationService.initialize();
    // Both the download and the hiding of the splash screen wait for this.
    await idle();
    // Not awaited: on a bad connection, it takes until the request times out.
    void this.refresh();
  }

  /**
   * If the refresh rejects, loadWholeApp() isn't reached. Otherwise it is handed to unattended()
   * rather than awaited, so this method ends without waiting for the pages.
   */
  private async refresh(): Promise<void> {
    await this.refreshService.refresh();
    unattended(this.loadWholeApp(), 'load the whole app');
  }

  /** Loads all pages, and stores the app's files, for when there is no connection. */
  private async loadWholeApp(): Promise<void> {
    // Subscribes before the pages load. If this were done after loadAhead(), a download that ended
    // in the meantime would be missed, and the wait below would last until the one after it.
    const download = this.nextDownload();
    await this.pageLoader.loadAhead();
    // After the first download, because a browser may delay other requests until it has all files.
    if (!(await this.userSessionService.isLoggedIn())) await download;
    // A logged-in user gets here without waiting for the event, because refresh() has already
    // awaited a refresh. For anyone else, it takes a download after signing in.
    keepFilesForOffline();
  }

  /**
   * Completes at the next event, not at one that was published before the call. Later events call
   * resolve again, which has no effect on a settled promise.
   */
  private nextDownload(): Promise<void> {
    return new Promise((resolve) => this.eventService.subscribe('feed:refreshed', () => resolve()));
  }
}
