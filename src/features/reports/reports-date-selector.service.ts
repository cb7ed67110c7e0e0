import { computed, inject, Injectable, signal } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Now } from '@/core/dates/time';

import { periodOf, type ReportDateRange, type ReportPeriod } from './report-period';

/** The date range that all reports share, until the app closes. */
@Injectable({ providedIn: 'root' })
export class ReportsDateSelectorService {
  private readonly clock = inject(Clock);
  private readonly chosen = signal(this.chosenNow('3months'));

  readonly selectedRange = computed(() => this.chosen().range);
  readonly timestampOfLastRangeChange = computed(() => this.chosen().now.time);

  choose(range: ReportDateRange): void {
    this.chosen.set(this.chosenNow(range));
  }

  setToDefaultRange(): void {
    this.choose('3months');
  }

  /**
   * "lastSeason" always means the season before the current one. Other ranges keep the start that they had when they
   * were chosen.
   */
  period(now: Now): ReportPeriod {
    const chosen = this.chosen();
    return periodOf(chosen.range, chosen.range === 'lastSeason' ? now : chosen.now);
  }

  private chosenNow(range: ReportDateRange) {
    return { range, now: this.clock.now() };
  }
}
