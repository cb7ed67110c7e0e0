import { inject, Injectable } from '@angular/core';

import { afterPaint } from '@/core/async/after-paint';
import { EventService } from '@/core/events/event.service';
import { type RecordListName, type RecordsNamed } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';

/** With more records, a report takes longer than a frame. */
const manyRecords = 500;

/**
 * Loads the records for reports. They are kept until something changes, so that a report opens faster from a page whose
 * charts have loaded them already.
 */
@Injectable({ providedIn: 'root' })
export class ReportRecordsService {
  private readonly farmService = inject(FarmService);
  private read = new Map<RecordListName, WeakRef<readonly unknown[]>>();

  constructor() {
    const eventService = inject(EventService);
    // A new map, so that lists that are still loading aren't kept either.
    const forget = () => void (this.read = new Map());
    for (const topic of ['record:updated', 'feed:refreshed', 'farmSelector:selected'] as const)
      eventService.subscribe(topic, forget);
  }

  async load<Name extends RecordListName>(names: readonly Name[]): Promise<RecordsNamed<Name>> {
    const { read } = this;
    const cached = names.map((name) => [name, read.get(name)?.deref()] as const);
    const missing = cached.flatMap(([name, records]) => (records ? [] : name));
    // First paint what was tapped. Lists that have to be loaded wait for that themselves.
    if (cached.some(([, records]) => (records?.length ?? 0) > manyRecords)) await afterPaint();
    const loaded = await this.farmService.loadLists(missing);
    for (const name of missing) read.set(name, new WeakRef(loaded[name]));
    return { ...Object.fromEntries(cached), ...loaded } as RecordsNamed<Name>;
  }
}
