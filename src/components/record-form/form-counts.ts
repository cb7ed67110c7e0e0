import { type AnalyticsEvent, type ScreenName } from '@/core/analytics/analytics-names';

/** The analytics events of a form. */
export interface FormCounts {
  readonly start?: readonly AnalyticsEvent[];
  readonly next?: AnalyticsEvent;
  readonly previous?: AnalyticsEvent;
  readonly save?: readonly AnalyticsEvent[];
  /** One for each step. */
  readonly cancel?: readonly AnalyticsEvent[];
  /** `isMove` when the step changes, not when the page is entered. */
  readonly screen?: (step: string, isMove: boolean) => ScreenName;
}
