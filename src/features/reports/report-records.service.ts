import { inject, Injectable } from '@angular/core';

import { afterPaint } from '@/core/async/after-paint';
import { EventService } from '@/core/events/event.service';
import { type RecordListName, type RecordsNamed } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';

/** So many take a report longer than a frame. */
const manyRecords = 500;

/**
 * Years of records, of which the reports are made. The page that leads to a report has read most of them for its charts:
 * as long as it is open and nothing has changed, they aren't read again.
 */
@Injectable({ providedIn: 'root' })
export class ReportRecordsService {
  private readonly farmService = inject(FarmService);
  private read = new Map<RecordListName, WeakRef<readonly unknown[]>>();

  constructor() {
    const eventService = inject(EventService);
    // What is still being read by then is forgotten, too.
    const forget = () => void (this.read = new Map());
    for (const topic of ['record:updated', 'feed:refreshed', 'farmSelector:selected'] as const)
      eventService.subscribe(topic, forget);
  }

  async load<Name extends RecordListName>(names: readonly Name[]): Promise<RecordsNamed<Name>> {
    const { read } = this;
    const known = names.map((name) => [name, read.get(name)?.deref()] as const);
    const missing = known.flatMap(([name, records]) => (records ? [] : name));
    // What somebody has just tapped is shown first. A list that is read waits for that by itself.
    if (known.some(([, records]) => (records?.length ?? 0) > manyRecords)) await afterPaint();
    const loaded = await this.farmService.loadLists(missing);
    for (const name of missing) read.set(name, new WeakRef(loaded[name]));
    return { ...Object.fromEntries(known), ...loaded } as RecordsNamed<Name>;
  }
}
