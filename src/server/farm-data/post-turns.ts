import { Injectable } from '@angular/core';

import { Mutex } from '@/core/async/mutex';

import { type RecordCollection, type RecordRef } from './record-transaction';

/** Goes up whenever a server's version is stored because of a post: a download that was requested before may be older. */
export type PostCount = number & { readonly kind?: 'post count' };

/** Posts and downloads of one record take turns, and of each post is known which downloads were requested before it. */
@Injectable({ providedIn: 'root' })
export class PostTurns {
  count: PostCount = 0;
  private readonly mutex = new Mutex();
  /** By `parentKey` and `identity`. */
  private readonly posted = new Map<string, Map<string, PostCount>>();

  /** Runs a post of these records, or stores a download of them, while no other does. */
  take<T>(refs: readonly RecordRef[], run: () => Promise<T>): Promise<T> {
    // Two treatments of one finding share all but the last group of their GUIDs.
    const keys = refs.map(({ parentKey, identity }) => `${parentKey} ${identity.slice(0, 24)}`);
    return this.mutex.run(run, keys);
  }

  markPosted(refs: readonly RecordRef[]) {
    this.count++;
    for (const { parentKey, identity } of refs) {
      const counts = this.posted.get(parentKey) ?? new Map<string, PostCount>();
      this.posted.set(parentKey, counts.set(identity, this.count));
    }
  }

  /** The identities of the records of which a download may lack the latest version. */
  postedSince(requestedAt: PostCount, { parentKey }: RecordCollection): ReadonlySet<string> {
    const counts = [...(this.posted.get(parentKey) ?? [])];
    return new Set(counts.flatMap(([identity, count]) => (count > requestedAt ? identity : [])));
  }
}
