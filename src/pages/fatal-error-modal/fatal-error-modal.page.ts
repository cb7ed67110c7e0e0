/*
 * Offers three buttons after a fatal error, each of which reports its own analytics event, named
 * in GlobalsService. The third also publishes a sign-out topic and leaves the signing out to its
 * subscribers. The page holds no state of its own.
 */
import { Component, inject } from '@angular/core';

import { GlobalsService } from '@/core/analytics/globals.service';
import { EventService } from '@/core/events/event.service';
import { signOutTopics } from '@/core/events/topics';
import { Page } from '@/navigation/pages/page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** The app can't go on: it offers the ways out, and nothing else closes it. */
@Component({
  selector: 'page-fatal-error-modal',
  template: `
    <h1 class="title">Unexpected error</h1>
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
      display: grid;
      gap: var(--gap-4);
      padding: var(--gap-5) var(--gap-4) var(--gap-4);
      text-align: center;
    }
    .action-list {
      display: grid;
      gap: var(--gap-3);
    }
  `,
})
export class FatalErrorModalPage extends Page {
  private readonly eventService = inject(EventService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly globalsService = inject(GlobalsService);

  /**
   * Going back would return the user to an app that can't continue.
   */
  override canGoBack() {
    return false;
  }

  protected restart() {
    this.gaService.trackEvent(this.globalsService.GA_EVENT_RESTART);
  }

  protected sendErrorAndExit() {
    this.gaService.trackEvent(this.globalsService.GA_EVENT_SEND_ERROR_AND_EXIT);
  }

  protected logoutSendErrorAndExit() {
    // Tracked before the sign-out is published, so the event is recorded before subscribers start
    // to end the session.
    this.gaService.trackEvent(this.globalsService.GA_EVENT_LOGOUT_SEND_ERROR_AND_EXIT);
    this.eventService.publish('FatalErrorModalPage', signOutTopics.immediate, []);
  }
}
