import { DestroyRef, inject } from '@angular/core';

import { EventService } from './event.service';
import { type EventHandler, type Topic } from './topics';

/** Subscribes until the calling component is destroyed. Call it where `inject` may be called. */
export function listen<T extends Topic>(topic: T, handler: EventHandler<T>): void {
  const eventService = inject(EventService);
  const handle = eventService.subscribe(topic, handler);
  inject(DestroyRef).onDestroy(() => eventService.unsubscribe(handle));
}
