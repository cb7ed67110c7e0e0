/*
 * Shows who is logged in, which app and device are in use and how fresh the data is, and lets the
 * user request a log report. The facts are collected when the page is entered and kept in two
 * signals that the template lists. Outside production builds it also shows the API endpoint and
 * buttons that raise failures. Requesting a report is a one-way path that ends with the app
 * closing.
 */
import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { type FactLine, FactsComponent } from '@/components/facts/facts.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { DateService } from '@/core/dates/date.service';
import { type Moment } from '@/core/dates/time';
import { AppInfoService } from '@/core/device/app-info.service';
import { AppVersionService } from '@/core/device/app-version.service';
import { DeviceService } from '@/core/device/device.service';
import { ExceptionLoggingService } from '@/core/logging/exception-logging.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { PlatformService } from '@/platform/platform.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { ConfigService } from '@/server/transport/config.service';

import { failures } from './failures';

/** The user, the device and the age of its data. Logs can be sent to support from here. */
@Component({
  selector: 'page-about',
  imports: [FactsComponent, IonContent, PageHeaderComponent],
  template: `
    <page-header navigationMode="back">ABOUT THIS APP</page-header>
    <ion-content>
      <h2 class="heading">User</h2>
      <app-facts [lines]="user()" />
      <h2 class="heading">App</h2>
      <app-facts [lines]="app()" />
      <h2 class="heading">Reports</h2>
      <div class="card"><button class="button" (click)="sendLogReport()">Send Log Report</button></div>
      @if (devMode) {
        <h2 class="heading">Developer Access</h2>
        <app-facts [lines]="[{ 'Base API Endpoint': baseApiEndpoint }]" />
        <div class="form">
          @for (failure of failures; track failure.name) {
            <button class="button outline" (click)="failure.raise()">{{ failure.name }}</button>
          }
        </div>
      }
    </ion-content>
  `,
})
export class AboutPage extends HiddenTabsBasePage {
  private readonly alertService = inject(AlertService);
  private readonly appInfoService = inject(AppInfoService);
  private readonly appVersionService = inject(AppVersionService);
  private readonly configService = inject(ConfigService);
  private readonly dateService = inject(DateService);
  private readonly deviceService = inject(DeviceService);
  private readonly exceptionLoggingService = inject(ExceptionLoggingService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly platformService = inject(PlatformService);
  private readonly userSessionService = inject(UserSessionService);

  /**
   * Read once while the page is constructed, so it does not follow a later change of
   * configuration. The field must stay below the injected services it uses.
   */
  protected readonly baseApiEndpoint = this.configService.getApiEndpoint();
  /**
   * Any build that is not a production one counts as development and gets the extra section.
   */
  protected readonly devMode = !this.configService.isBuildModeProduction();
  /**
   * The template tracks these by name, so the names need to differ from each other.
   */
  protected readonly failures = failures;
  protected readonly user = signal<FactLine[]>([]);
  protected readonly app = signal<FactLine[]>([]);
  /**
   * Never set back to false, because the app exits at the end of the request.
   */
  private logRequested = false;

  protected override onInit() {
    this.gaService.trackView('AboutScreen');
  }

  /**
   * Gathers the facts on entering, whereas the view is tracked on initialisation. The session has
   * to be loaded first, since both lists take values from it.
   */
  protected override async pageDidEnter() {
    const session = await this.userSessionService.loadSession();
    // Without a session the lines stay in place with empty values.
    this.user.set([
      { 'Logged-in Username': session?.userName ?? '' },
      { 'Logged-in User ID': session?.userID ?? '' },
    ]);
    // The last API update and the last local update are separate times in the session, so the two
    // lines can differ. The start time comes from the app itself.
    this.app.set([
      { 'App Version': this.appVersionService.getAppVersion() },
      { 'App Name': this.appVersionService.getAppName() },
      { 'Device ID': this.deviceService.getDeviceID() },
      { 'Device Type': this.deviceService.getDeviceType() },
      { 'App Start Time': this.format(this.appInfoService.getAppStartTime()) },
      { 'Last API Data Updated': this.format(session?.apiLastUpdated) },
      { 'Local Last Data Updated': this.format(session?.localLastUpdated) },
      { 'OS Version': this.deviceService.getDeviceOSVersion() },
    ]);
  }

  /** Closes the app: the report is sent at the next start. */
  protected async sendLogReport() {
    // A second tap while the dialog is open stops here, so the event, the dump and the exit are
    // not repeated. The flag is set before the first await for that reason.
    if (this.logRequested) return;
    this.logRequested = true;
    this.gaService.trackEvent('SendLogReportStarted');
    // The dump is made only on a device. Elsewhere the dialog and the final call still follow.
    if (this.platformService.isDevice()) this.exceptionLoggingService.logDump();
    // Awaited so that the message can be read before the app goes away.
    await this.alertService.customAlert({
      modalTitle: 'LOG REQUESTED',
      modalMessage:
        'Your log report has been requested. It will be sent the next time you restart the app.  The app will now exit.',
      okText: 'Exit',
    });
    // Must come last, as it ends the app and would cut off the dialog if it ran earlier.
    this.exceptionLoggingService.flushLogsAndExit();
  }

  /**
   * Accepts a missing time, because the session and its two update times may be absent, and leaves
   * that case to the date service.
   */
  private format(time?: Moment): string {
    // Uses a twelve-hour clock with seconds, so a time of 15:05:09 starts as '3:05:09 PM',
    // followed by the short weekday, the day, the full month and a two-digit year.
    return this.dateService.formatMoment(time, 'h:mm:ss A, ddd D MMMM YY');
  }
}
