import { computed, effect, ErrorHandler, inject, type Signal, signal } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Now } from '@/core/dates/time';
import { listen } from '@/core/events/listen';
import { type Topic } from '@/core/events/topics';
import { kindOf, type RecordListName, type RecordsOf } from '@/records/record-lists';

import { FarmService } from './farm.service';

/** Anything that a screen loads, and the news on which it loads again besides downloads and changes of farm. */
export interface LiveSource<T> {
  /** Signals that it reads at once, such as a page's inputs, start it again when they change. */
  load(): Promise<T>;
  /** It depends on these records: whenever one of their kind is saved, wherever in the app. */
  readonly lists?: readonly RecordListName[];
  readonly topics?: readonly Topic[];
  /** It has nothing to do with farms, and stays as it is when another one is chosen. */
  readonly isOfNoFarm?: true;
}

/** What a screen shows; undefined before the first load has ended, and while another farm's data is loading. */
export interface Live<T> extends Signal<T | undefined> {
  /** Loads at once, and completes when the screen shows what storage holds. */
  reload(): Promise<void>;
}

export type Loaded<Names extends readonly RecordListName[]> = { [K in keyof Names]: RecordsOf<Names[K]> };
type View<T, Shown> = (loaded: T, now: Now) => Shown;

/**
 * Keeps a screen true to what is stored, from when it opens until it closes. Call it where `inject` may be called:
 *
 * `tabs = live('drenchTreatments', drenchTabs)`
 *
 * A view may also take several lists (`live(['paddocks', 'feedApplications'], …)`) or what a source of its own loads.
 */
export function live<Name extends RecordListName>(list: Name): Live<RecordsOf<Name>>;
export function live<Name extends RecordListName, Shown>(
  list: Name,
  view: View<RecordsOf<Name>, Shown>,
): Live<Shown>;
export function live<const Names extends readonly RecordListName[], Shown>(
  lists: Names,
  view: View<Loaded<Names>, Shown>,
): Live<Shown>;
export function live<T>(source: LiveSource<T>): Live<T>;
export function live<T, Shown>(source: LiveSource<T>, view: View<T, Shown>): Live<Shown>;
export function live<T>(
  what: RecordListName | readonly RecordListName[] | LiveSource<T>,
  view: View<T, unknown> = (loaded) => loaded,
): Live<unknown> {
  const source = (typeof what === 'string' || Array.isArray(what) ? listSource(what) : what) as LiveSource<T>;
  const clock = inject(Clock);
  const errorHandler = inject(ErrorHandler);
  const saved = new Set(source.lists?.map((list) => kindOf(list).modelName));
  const loaded = signal<{ value: T; now: Now } | undefined>(undefined);

  // Only the load that started last may show its result: an earlier one that ends later knows less. Its own
  // caller hears of it when it fails.
  let last: Promise<void>;
  const start = async (isLast: () => boolean) => {
    const value = await source.load();
    if (isLast()) loaded.set({ value, now: clock.now() });
    else await last.catch(() => undefined);
  };
  const reload = () => {
    const load: Promise<void> = start(() => last === load);
    return (last = load);
  };
  const unattended = () => void reload().catch((error) => errorHandler.handleError(error));

  effect(unattended);
  for (const topic of ['feed:refreshed', ...(source.topics ?? [])] as const) listen(topic, unattended);
  listen('record:updated', (modelNames) => modelNames.some((name) => saved.has(name)) && unattended());
  listen('farmSelector:selected', () => {
    if (source.isOfNoFarm) return;
    loaded.set(undefined);
    unattended();
  });
  const shown = computed(() => {
    const latest = loaded();
    return latest && view(latest.value, latest.now);
  });
  return Object.assign(shown, { reload });
}

function listSource(names: RecordListName | readonly RecordListName[]): LiveSource<unknown> {
  const farmService = inject(FarmService);
  const load = (name: RecordListName) => farmService.load(name);
  if (typeof names === 'string') return { load: () => load(names), lists: [names] };
  return { load: () => Promise.all(names.map(load)), lists: names };
}
