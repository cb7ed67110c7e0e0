import { computed, effect, ErrorHandler, inject, type Signal, signal } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Now } from '@/core/dates/time';
import { listen } from '@/core/events/listen';
import { type Topic } from '@/core/events/topics';
import { kindOf, type RecordListName, type RecordsOf } from '@/records/record-lists';

import { FarmService } from './farm.service';

/** What a screen loads, and when it loads it again besides after a download and a change of farm. */
export interface LiveSource<T> {
  /** Runs again when a signal changes that it reads before its first `await`, such as a page's input. */
  load(): Promise<T>;
  /** Loads again after a save of a record of these lists. */
  readonly lists?: readonly RecordListName[];
  /** Loads again on these events. */
  readonly topics?: readonly Topic[];
  /** Doesn't depend on the farm: keeps its value when another farm is chosen. */
  readonly isSharedByFarms?: true;
}

/** What a screen shows; `undefined` until the first load has ended, and while another farm's data is loading. */
export interface Live<T> extends Signal<T | undefined> {
  /** Loads at once, and completes when the screen shows what is stored. */
  reload(): Promise<void>;
}

export type Loaded<Names extends readonly RecordListName[]> = { [K in keyof Names]: RecordsOf<Names[K]> };
type View<T, Shown> = (loaded: T, now: Now) => Shown;

/**
 * Loads records for a screen, and again whenever they may have changed, until the screen closes. Call it where `inject`
 * may be called:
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
  listsOrSource: RecordListName | readonly RecordListName[] | LiveSource<T>,
  view: View<T, unknown> = (loaded) => loaded,
): Live<unknown> {
  const isSource = typeof listsOrSource === 'object' && 'load' in listsOrSource;
  const source = isSource ? listsOrSource : (listSource(listsOrSource) as LiveSource<T>);
  const clock = inject(Clock);
  const errorHandler = inject(ErrorHandler);
  const saved = new Set(source.lists?.map((list) => kindOf(list).modelName));
  const loaded = signal<{ value: T; now: Now } | undefined>(undefined);

  let latestId = 0;
  let latestLoad: Promise<void>;
  const load = async () => {
    const id = ++latestId;
    const value = await source.load();
    if (id === latestId) loaded.set({ value, now: clock.now() });
    // A later load has started, and will show newer data: wait for that. If it fails, its own caller is told.
    else await latestLoad.catch(() => undefined);
  };
  const reload = () => (latestLoad = load());
  const refresh = () => void reload().catch((error) => errorHandler.handleError(error));

  effect(refresh);
  for (const topic of ['feed:refreshed', ...(source.topics ?? [])] as const) listen(topic, refresh);
  listen('record:updated', (modelNames) => modelNames.some((name) => saved.has(name)) && refresh());
  listen('farmSelector:selected', () => {
    if (source.isSharedByFarms) return;
    loaded.set(undefined);
    refresh();
  });
  const shown = computed(() => {
    const current = loaded();
    return current && view(current.value, current.now);
  });
  return Object.assign(shown, { reload });
}

function listSource(names: RecordListName | readonly RecordListName[]): LiveSource<unknown> {
  const farmService = inject(FarmService);
  const load = (name: RecordListName) => farmService.load(name);
  if (typeof names === 'string') return { load: () => load(names), lists: [names] };
  return { load: () => Promise.all(names.map(load)), lists: names };
}
