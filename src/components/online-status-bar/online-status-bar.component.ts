/*
 * Keeps the latest online status in a signal and shows at most one message for it. The status
 * comes from two sources: one load at the start, and the `onlineStatus:updated` events from then
 * on. The template asks in order of weight: a full phone hides being offline, and being offline
 * hides a sync error. A sync error counts only while changes are queued, and it brings a button
 * that calls the service team.
 */
import { Component, inject, signal } from '@angular/core';

import { listen } from '@/core/events/listen';
import { IconComponent } from '@/components/icon/icon.component';
import { appConfig } from '@/core/configuration/app-config';
import { TelephonyService } from '@/core/device/telephony.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { type OnlineStatus, OnlineStatusService } from '@/server/network/online-status.service';

/** Shows when changes stay on the phone, when it can't store any, and whom to call when the server refuses one. */
@Component({
  selector: 'app-online-status-bar',
  imports: [IconComponent],
  host: { role: 'status' },
  template: `
    @if (status(); as status) {
      @if (status.isPhoneFull) {
        <div class="notice danger">
          <app-icon name="warning" />
          <span>Your phone can’t keep anything new. Please make some room on it.</span>
        </div>
      } @else if (!status.isOnline) {
        <div class="notice offline-message-container">
          <app-icon name="offline" />
          <span class="offline-message">Network Issues. Changes will be saved locally.</span>
        </div>
      } @else if (status.hasSyncError && status.hasQueuedChanges) {
        <div class="notice danger something-wrong-message-container">
          <app-icon name="warning" />
          <span class="something-wrong-message">
            Something is wrong. Please contact our<br />Service Centre on
            <button class="something-wrong-number" (click)="callServiceTeam()">
              {{ serviceTeamPhoneNumber }}.
            </button>
          </span>
        </div>
      }
    }
  `,
  styles: `
    .notice {
      display: flex;
      align-items: center;
      gap: var(--gap-2);
      padding: var(--gap-3) var(--gap-4) var(--gap-5);
      background: var(--warning-pale);
      color: var(--warning-ink);
      /* In the largest text, two lines are enough: the list behind it is what one works with. */
      font-size: min(var(--text-soft), 5vw);
      font-weight: 600;
    }
    .danger {
      background: var(--danger-pale);
      color: var(--danger-ink);
    }
    button {
      min-height: var(--touch-low);
      margin: -12px 0;
      text-decoration: underline;
    }
  `,
})
export class OnlineStatusBarComponent {
  /**
   * Undefined until the first status is there. The bar stays empty for that time.
   */
  protected readonly status = signal<OnlineStatus | undefined>(undefined);
  protected readonly serviceTeamPhoneNumber = appConfig.serviceTeamPhoneNumber;

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly telephonyService = inject(TelephonyService);

  /**
   * Both sources are set up here. The callback of `then` can't run before the constructor has
   * ended, so the events are already being followed when the loaded status arrives.
   */
  constructor() {
    const follow = (status: OnlineStatus) => this.status.set(status);
    // Not awaited, as a constructor can't wait. If an event has set offline before the load
    // answers online, `news` is the offline status and `??` keeps it. The loaded one is used only
    // while the signal is still undefined.
    void inject(OnlineStatusService)
      .loadMostRecentStatus()
      // An event that came meanwhile is newer.
      .then((status) => this.status.update((news) => news ?? status));
    // An event replaces the status without a check, unlike the load above.
    listen('onlineStatus:updated', follow);
  }

  /**
   * Dials the same number that the button shows. The tap is tracked first, then the call is
   * started.
   */
  protected callServiceTeam() {
    this.gaService.trackEvent('CallServiceCentre');
    this.telephonyService.makeCall(this.serviceTeamPhoneNumber);
  }
}
