import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';

import { type EventHandler, type Topic, type Topics } from './topics';

/**
 * Events between features. Handlers are called at once, in the order in which they subscribed. Later subscribers don't
 * get earlier events.
 */
@Injectable({ providedIn: 'root' })
export class EventService {
  private readonly injector = inject(Injector);
  private readonly subscriptions = new Map<string, { topic: Topic; handler: (...payload: never) => void }>();
  private nextHandle = 1;

  /** Returns the handle for `unsubscribe`. */
  subscribe<T extends Topic>(topic: T, handler: EventHandler<T>): string {
    const handle = String(this.nextHandle++);
    this.subscriptions.set(handle, { topic, handler });
    return handle;
  }

  publish<T extends Topic>(topic: T, ...payload: Topics[T]): void {
    console.log(`publishing event: ${topic}`);
    for (const [handle, subscription] of [...this.subscriptions]) {
      // An earlier handler may have unsubscribed this one.
      if (subscription.topic !== topic || !this.subscriptions.has(handle)) continue;
      try {
        (subscription.handler as EventHandler<T>)(...payload);
      } catch (error) {
        // Injected only now, since the error handler may itself need this service.
        this.injector.get(ErrorHandler).handleError(error);
      }
    }
  }

  unsubscribe(handle: string): void {
    if (!this.subscriptions.delete(handle)) console.error(`unsubscribe from event failed: ${handle}`);
  }
}
