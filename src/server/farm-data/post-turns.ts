import { Injectable } from '@angular/core';

import { Mutex } from '@/core/async/mutex';

import { type RecordCollection, type RecordRef } from './record-transaction';

/** Goes up with each post that was answered, and with what others had changed before it: an earlier download may lack both. */
export type NewsCount = number & { readonly kind?: 'news count' };

/** Posts and downloads of one record take turns. Remembers what a download lacks that was requested before a post. */
@Injectable({ providedIn: 'root' })
export class PostTurns {
  count: NewsCount = 0;
  private readonly mutex = new Mutex();
  /** By `parentKey` and `identity`. */
  private readonly latest = new Map<string, Map<string, NewsCount>>();

  /** Runs a post of these records, or stores a download of them, while no other does. */
  take<T>(refs: readonly RecordRef[], run: () => Promise<T>): Promise<T> {
    // Two treatments of one finding share all but the last group of their GUIDs.
    const keys = refs.map(({ parentKey, identity }) => `${parentKey} ${identity.slice(0, 24)}`);
    return this.mutex.run(run, keys);
  }

  markNews(refs: readonly RecordRef[]) {
    this.count++;
    for (const { parentKey, identity } of refs) {
      const counts = this.latest.get(parentKey) ?? new Map<string, NewsCount>();
      this.latest.set(parentKey, counts.set(identity, this.count));
    }
  }

  /** The identities of the records of which a download may lack the latest version. */
  newsSince(requestedAt: NewsCount, { parentKey }: RecordCollection): ReadonlySet<string> {
    const counts = [...(this.latest.get(parentKey) ?? [])];
    return new Set(counts.flatMap(([identity, count]) => (count > requestedAt ? identity : [])));
  }
}
