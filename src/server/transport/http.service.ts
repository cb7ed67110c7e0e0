import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { DateService } from '@/core/dates/date.service';
import { EventService } from '@/core/events/event.service';

import { HttpFailure, HttpTransport, type TimeLimits } from './http-transport';

/** Sends requests to the record server. After a failure, the app counts as offline for a while. */
@Injectable({ providedIn: 'root' })
export class HttpService {
  private readonly transport = inject(HttpTransport);
  private readonly dateService = inject(DateService);
  private readonly eventService = inject(EventService);
  private timestampOfLastError: number | null = null;

  /** Fails also if the response isn't usable. `isOffline` decides whether a failure makes the app count as offline. */
  async post<T>(
    url: string,
    body: object,
    isUsable: (response: unknown) => boolean,
    isOffline: (failure: unknown) => boolean,
    ...limits: TimeLimits
  ): Promise<T> {
    try {
      const response = await this.transport.post(url, body, ...limits);
      if (!isUsable(response)) throw new HttpFailure('unreadable', url, 200);
      return response as T;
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

  /** To be called before a request that the user has asked for: it is tried even just after a failure. */
  clearRecentError(): void {
    if (this.hasRecentError()) console.log('HttpService.clearRecentError clearing recent error');
    this.timestampOfLastError = null;
  }
}
