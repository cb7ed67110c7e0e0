/*
 * Offers three ways out of an unrecoverable error: restart, send the logs and exit, or log out
 * first and then do the same. Each handler records its analytics event before it acts, because the
 * app is about to restart or exit. The dialog holds no state and gives no answer to whoever opened
 * it.
 */
import { Component, inject } from '@angular/core';

import { LocationService } from '@/core/device/location.service';
import { EventService } from '@/core/events/event.service';
import { ExceptionLoggingService } from '@/core/logging/exception-logging.service';
import { Page } from '@/navigation/pages/page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** Shown when the app can't go on. Only its own buttons close it. */
@Component({
  selector: 'page-fatal-error-modal',
  template: `
    <h1>Unexpected error</h1>
    <p>We are sorry but an unexpected error has occurred and the app can not continue.</p>
    <p>Please select one of the following options</p>
    <div class="action-list">
      <button class="button outline" (click)="restart()">Restart</button>
      <button class="button outline" (click)="sendErrorAndExit()">Send Error and Exit</button>
      <button class="button outline" (click)="logoutSendErrorAndExit()">Logout, Send Error and Exit</button>
    </div>
  `,
  styles: `
    :host {
      padding: var(--gap-5) var(--gap-4) var(--gap-4);
      text-align: center;
    }
    h1 {
      font-size: var(--text-large);
      font-weight: 700;
    }
    p {
      margin-top: var(--gap-3);
    }
    .action-list {
      display: grid;
      gap: var(--gap-3);
      margin-top: var(--gap-5);
    }
  `,
})
export class FatalErrorModalPage extends Page {
  private readonly eventService = inject(EventService);
  private readonly exceptionLoggingService = inject(ExceptionLoggingService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly locationService = inject(LocationService);

  /**
   * Refuses going back, so that the user can't return to an app that is unable to continue.
   */
  override canGoBack() {
    return false;
  }

  /**
   * The event has to come first, as code after the restart can't be relied on to run.
   */
  protected restart() {
    this.gaService.trackEvent('ErrorExitAppRestart');
    this.locationService.restartApp();
  }

  protected sendErrorAndExit() {
    this.gaService.trackEvent('ErrorExitAppSendErrorAndExit');
    this.exceptionLoggingService.flushLogsAndExit();
  }

  /**
   * The order matters: the logout is published while the app is still running, and the call that
   * ends it comes last. Apart from the logout and the event name, this is the same as
   * sendErrorAndExit.
   */
  protected logoutSendErrorAndExit() {
    this.gaService.trackEvent('ErrorExitAppLogoutSendErrorAndExit');
    this.eventService.publish('user:logout-immediate');
    this.exceptionLoggingService.flushLogsAndExit();
  }
}
