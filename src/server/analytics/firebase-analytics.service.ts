import { Injectable } from '@angular/core';

import { type AnalyticsEvent, type ScreenName } from '@/core/analytics/analytics-names';

/** Reports screens and events, for users who have accepted the agreement. */
@Injectable({ providedIn: 'root' })
export class FirebaseAnalyticsService {
  setCollectionEnabled(_on: boolean): Promise<void> {
    throw new Error('not built yet');
  }

  trackUserID(): Promise<void> {
    throw new Error('not built yet');
  }

  unsetUserID(): Promise<void> {
    throw new Error('not built yet');
  }

  trackEvent(_name: AnalyticsEvent, _values: Record<string, unknown> = {}): void {
    throw new Error('not built yet');
  }

  trackView(_name: ScreenName): void {
    throw new Error('not built yet');
  }
}
