/*
 * Passes events, screens and the user's id on to the platform's analytics, but only while
 * collection is switched on and the app isn't in a browser. `setCollectionEnabled` sets the flag
 * that the tracking methods consult through `isCollecting`. What is tracked while it is off is
 * dropped, not kept for later.
 */
import { inject, Injectable } from '@angular/core';

import { type AnalyticsEvent, type ScreenName } from '@/core/analytics/analytics-names';
import { collectAnalytics, noteEvent, noteScreen, setAnalyticsUser } from '@/platform/analytics';
import { collectCrashReports } from '@/platform/crash-reports';
import { PlatformService } from '@/platform/platform.service';
import { UserSessionService } from '@/server/session/user-session.service';

/** Sends analytics from phones, for users who have accepted the licence agreement. */
@Injectable({ providedIn: 'root' })
export class FirebaseAnalyticsService {
  private readonly platformService = inject(PlatformService);
  private readonly userSessionService = inject(UserSessionService);

  private collectionEnabled = false;

  async setCollectionEnabled(on: boolean): Promise<void> {
    console.log(`FirebaseAnalyticsService.setCollectionEnabled: from ${this.collectionEnabled} to ${on}`);
    // Set before the first wait, so that tracking calls made meanwhile already follow the new
    // choice.
    this.collectionEnabled = on;
    if (!this.platformService.isDevice()) return;
    collectAnalytics(on);
    if (!on) return;
    await this.trackUserID();
    collectCrashReports();
  }

  async trackUserID(): Promise<void> {
    const session = this.collectionEnabled && (await this.userSessionService.loadSession());
    // Asked again after the wait: collection may have been switched off while the session was
    // loading.
    if (!session || !this.isCollecting('user id')) return;
    setAnalyticsUser(String(session.userID));
  }

  trackEvent(name: AnalyticsEvent, values: Record<string, unknown> = {}): void {
    if (this.isCollecting(`event ${name}`)) noteEvent(name, values);
  }

  trackView(name: ScreenName): void {
    if (this.isCollecting(`view ${name}`)) noteScreen(name);
  }

  /**
   * Returns true if something may be sent; otherwise logs what was dropped and why.
   */
  private isCollecting(what: string): boolean {
    if (!this.collectionEnabled) console.warn(`FirebaseAnalyticsService: collection is off, no ${what}`);
    else if (this.platformService.isBrowser()) console.log(`FirebaseAnalyticsService: ignored ${what}`);
    else return true;
    return false;
  }
}
