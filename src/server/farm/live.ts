import { type Signal } from '@angular/core';

import { type Now } from '@/core/dates/time';
import { type Topic } from '@/core/events/topics';

import { type RecordListName, type RecordsOf } from './record-lists';

/** Anything that a screen loads, and the news on which it loads again. */
export interface LiveSource<T> {
  load(): Promise<T>;
  readonly topics?: readonly Topic[];
}

/** What a screen shows; undefined until the first load has ended, and from a change of farm until the next. */
export interface Live<T> extends Signal<T | undefined> {
  /** Loads at once, and completes when the screen shows what storage holds. */
  reload(): Promise<void>;
}

type View<T, Shown> = (loaded: T, now: Now) => Shown;

/**
 * Keeps a screen true to what is stored: loads when the screen opens, after every download, change of farm
 * and change of such a record, until the screen closes. To be called where `inject` may be called.
 *
 * `tabs = live('drenchTreatments', drenchTabs)`
 */
export function live<Name extends RecordListName>(list: Name): Live<RecordsOf<Name>>;
export function live<Name extends RecordListName, Shown>(
  list: Name,
  view: View<RecordsOf<Name>, Shown>,
): Live<Shown>;
export function live<T>(source: LiveSource<T>): Live<T>;
export function live<T, Shown>(source: LiveSource<T>, view: View<T, Shown>): Live<Shown>;
export function live(): Live<unknown> {
  throw new Error('not built yet');
}
