/*
 * Promotes a sibling app, sends the user to its store listing and can then open it with the launch
 * parameters it was given. The link between the two halves is the resume handler: each time this
 * app comes back to the foreground it checks whether the other app is there now and updates a
 * signal for the template. Both inputs are required and come from whoever opens the page.
 */
import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';

import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { AppUtilService } from '@/navigation/app-util.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import {
  type ExternalAppDefinition,
  type SiblingApp,
} from '@/navigation/launch/external-app-definition.service';
import { ExternalAppLaunchService } from '@/navigation/launch/external-app-launch.service';
import { type LaunchParameters } from '@/navigation/launch/launch-parameters';
import { OpenAppService } from '@/navigation/launch/open-app.service';
import { Page } from '@/navigation/pages/page';
import { onResume } from '@/platform/app-lifecycle';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { NetworkService } from '@/server/network/network.service';

/**
 * The Record type makes the compiler demand a text for each SiblingApp, so a new short name can't
 * be added without one.
 */
const texts: Record<SiblingApp, string> = {
  kestrow:
    'See how your milk is doing, today and over the season: production and quality figures for your farm, wherever you are.',
  ostrel: 'News and events from your co-operative, and how its shares are doing, for the farmers who own it.',
};

/** Links to the store for another of the co-operative's apps, and opens it after it was installed. */
@Component({
  selector: 'page-install-app',
  imports: [PageHeaderComponent],
  templateUrl: './install-app.page.html',
  styleUrl: './install-app.page.css',
})
export class InstallAppPage extends Page {
  readonly externalAppDefinition = input.required<ExternalAppDefinition>();
  readonly appLaunchParameters = input.required<LaunchParameters>();

  private readonly alertService = inject(AlertService);
  private readonly appUtilService = inject(AppUtilService);
  private readonly externalAppLaunchService = inject(ExternalAppLaunchService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly networkService = inject(NetworkService);
  private readonly openAppService = inject(OpenAppService);

  protected readonly text = computed(() => texts[this.externalAppDefinition().appShortCode]);
  /**
   * Starts as false and is first checked on a resume, not when the page opens.
   */
  protected readonly isAppInstalled = signal(false);

  constructor() {
    super();
    // onResume is called right here; what it returns is the function that onDestroy calls when the
    // page goes away. The arrow function keeps `this`, and `void` marks the promise as
    // deliberately not awaited.
    inject(DestroyRef).onDestroy(onResume(() => void this.resumeHandler()));
  }

  protected async openStoreListing() {
    this.gaService.trackEvent('LaunchStoreListing');
    // Checked before the reminder, so that nobody is told to come back from a store that can't be
    // reached.
    if (await this.networkService.isOfflineNow()) return this.alertService.infoOffline();
    const { displayName } = this.externalAppDefinition();
    const answer = await this.alertService.confirm({
      modalTitle: "DON'T FORGET",
      modalMessage: `Come back here when you've installed the ${displayName} App and we'll automatically log you in.`,
      confirmText: 'Get the App',
      cancelText: 'Not now, thanks',
    });
    // A declined dialog leaves the page as it was. The tap has been tracked by then, so the event
    // counts taps on the button, not visits to the store.
    if (answer) this.openAppService.openStoreListing(this.externalAppDefinition());
  }

  protected async openExternalApp() {
    this.gaService.trackEvent('AutoLoginAfterDownload');
    // This page is left first, so the user doesn't find it still open on returning from the other
    // app.
    await this.leave();
    await this.openAppService.openApp(this.externalAppDefinition(), this.appLaunchParameters());
  }

  private async resumeHandler(): Promise<void> {
    this.isAppInstalled.set(await this.externalAppLaunchService.isAppInstalled(this.externalAppDefinition()));
    // Runs after the signal is set. It clears an overlay or modal that is still open, but only
    // once the app was found.
    if (this.isAppInstalled()) await this.appUtilService.dismissAnyOverlayOrModalView();
  }
}
