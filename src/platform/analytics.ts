/*
 * Passes usage data to Firebase without making callers wait. Where there is no phone, the optional
 * chaining skips the plugin call.
 */
import { phone, unattended } from './phone';

const what = 'take note for analytics';

/** How the app is used, and how fast it is. */
export function collectAnalytics(enabled: boolean): void {
  // Both services get the same value, so one choice governs usage and speed measurements alike.
  unattended(phone?.FirebaseAnalytics.setEnabled({ enabled }), what);
  unattended(phone?.FirebasePerformance.setEnabled({ enabled }), what);
}

export function setAnalyticsUser(userId: string): void {
  unattended(phone?.FirebaseAnalytics.setUserId({ userId }), what);
}

export function noteScreen(screenName: string): void {
  unattended(phone?.FirebaseAnalytics.setCurrentScreen({ screenName }), what);
}

export function noteEvent(name: string, params?: Record<string, unknown>): void {
  unattended(phone?.FirebaseAnalytics.logEvent({ name, params }), what);
}
