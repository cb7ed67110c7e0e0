import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { DateService } from '@/core/dates/date.service';
import { EventService } from '@/core/events/event.service';

import { HttpFailure, HttpTransport, type TimeLimits } from './http-transport';

/** Sends requests to the record server and remembers when one last failed: for a while the app then counts as offline. */
@Injectable({ providedIn: 'root' })
export class HttpService {
  private readonly transport = inject(HttpTransport);
  private readonly dateService = inject(DateService);
  private readonly eventService = inject(EventService);
  private timestampOfLastError: number | null = null;

  /** An answer that isn't usable is as good as none. A failure counts as offline unless it may have other reasons. */
  async post<T>(
    url: string,
    body: object,
    isUsable: (answer: unknown) => boolean,
    isOffline: (failure: unknown) => boolean,
    ...limits: TimeLimits
  ): Promise<T> {
    try {
      const answer = await this.transport.post(url, body, ...limits);
      if (!isUsable(answer)) throw new HttpFailure('unreadable', url, 200);
      return answer as T;
    } catch (failure) {
      console.warn('HttpService.post caught error:', failure);
      if (isOffline(failure)) {
        this.timestampOfLastError = this.dateService.getCurrentTimestamp();
        this.eventService.publish('request:failed');
      }
      throw failure;
    }
  }

  hasRecentError(): boolean {
    const { httpRecentErrorThresholdInMilliseconds: threshold } = appConfig;
    return (
      this.timestampOfLastError !== null &&
      this.dateService.isTimestampRecent(this.timestampOfLastError, threshold)
    );
  }

  /** Call before server work that the user has asked for. */
  clearRecentError(): void {
    if (this.hasRecentError()) console.log('HttpService.clearRecentError clearing recent error');
    this.timestampOfLastError = null;
  }
}
