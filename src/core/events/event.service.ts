import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';

import { NamedOperations } from './named-operations';
import { type EventHandler, type PayloadOf, type Topic } from './topics';

interface Subscription {
  readonly className: string;
  readonly topic: Topic;
  /** Gone once released, and with it the page that it belonged to. */
  handler?: (...payload: unknown[]) => void;
}

/**
 * How subjects tell each other what has happened. Handlers are called at once, in the order in which they
 * subscribed; nothing is kept for those who come later.
 */
@Injectable({ providedIn: 'root' })
export class EventService extends NamedOperations {
  private readonly injector = inject(Injector);
  private readonly subscriptions = new Map<string, Subscription>();
  private readonly listeners = new Map<Topic, Set<Subscription>>();
  private nextHandle = 1;

  /** Answers the handle with which to unsubscribe. */
  override subscribe<T extends Topic>(topic: T, handler: EventHandler<T>, className: string): string {
    console.log(`${className} subscribing to event: ${topic}`);
    const subscription: Subscription = { className, topic, handler: handler as Subscription['handler'] };
    const handle = String(this.nextHandle++);
    this.subscriptions.set(handle, subscription);
    this.listeners.set(topic, (this.listeners.get(topic) ?? new Set()).add(subscription));
    return handle;
  }

  override publish<T extends Topic>(className: string, topic: T, payload: PayloadOf<T>): void {
    console.log(`${className} publishing event: ${topic}`);
    for (const subscription of [...(this.listeners.get(topic) ?? [])]) this.deliver(subscription, payload);
  }

  unsubscribe(handle: string): void {
    const subscription = this.subscriptions.get(handle);
    if (!subscription) return;
    const { className, topic } = subscription;
    console.log(`${className} unsubscribing from event: ${topic}`);
    subscription.handler = undefined;
    if (!this.listeners.get(topic)?.delete(subscription)) {
      console.error(`${className} unsubscribe from event ${topic} failed`);
    }
  }

  private deliver({ handler, className, topic }: Subscription, payload: unknown[]) {
    if (!handler) return;
    console.log(`${className} processing event: ${topic}`);
    try {
      handler(...payload);
    } catch (error) {
      // Asked for only now: whoever handles errors may itself need this service.
      this.injector.get(ErrorHandler).handleError(error);
    }
  }
}
