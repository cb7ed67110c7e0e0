import { inject, Injectable, Injector } from '@angular/core';

import { afterPaint } from '@/core/async/after-paint';
import { Clock } from '@/core/dates/clock';
import { type Moment } from '@/core/dates/time';
import { TankerEtaService } from '@/features/dashboard/tanker-eta.service';
import { type RecordListName } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { FarmUsersService } from '@/server/farm-data/farm-users.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { type DiaryKind, type LoadedRow, type ReadList } from './diary-kind';
import { diaryKinds } from './diary-kinds';
import { type TimelineInfo, timelineOf } from './timeline';
import { type TodosData, todosOf } from './todos';

export interface Diary {
  readonly todos: TodosData;
  /** Only if it was asked for. */
  readonly timeline?: TimelineInfo;
  /** `undefined` if no tanker is expected. */
  readonly nextTanker?: Moment;
  /**
   * The session's `localLastUpdated` if it is set, otherwise `apiLastUpdated`; missing without a
   * session.
   */
  readonly lastSync?: Moment;
}

/** Loads and puts together all that the diary shows of the current farm. */
@Injectable({ providedIn: 'root' })
export class DiaryService {
  private readonly clock = inject(Clock);
  private readonly farmService = inject(FarmService);
  private readonly farmUsersService = inject(FarmUsersService);
  private readonly injector = inject(Injector);
  private readonly tankerEtaService = inject(TankerEtaService);
  private readonly userSessionService = inject(UserSessionService);

  /** The to-do list is the app's first screen: without the timeline, only open records are loaded. */
  async loadDiary(withTimeline = false): Promise<Diary> {
    // Loading years of records takes a moment: show the opened timeline first.
    if (withTimeline) await afterPaint();
    const [rows, users, farm, arrivals, session] = await Promise.all([
      withTimeline
        ? this.loadRows(diaryKinds, (name) => this.farmService.load(name))
        : this.loadRows(
            diaryKinds.filter(({ todos }) => todos),
            (name) => this.farmService.loadOpen(name),
          ),
      this.farmUsersService.loadUsers(),
      this.farmService.loadCurrentFarmSummary(),
      this.tankerEtaService.loadNextTankerEtaMap(),
      this.userSessionService.loadSession(),
    ]);
    // Taken once and after loading, so that to-dos and timeline agree on the day even if midnight
    // passes meanwhile.
    const now = this.clock.now();
    const nameOfUser = (id: number) => this.farmUsersService.getUserDisplayName(id, users);
    return {
      todos: todosOf(rows, now),
      timeline: withTimeline ? timelineOf(rows, nameOfUser, now) : undefined,
      nextTanker: farm && arrivals.get(farm.id),
      lastSync: session?.localLastUpdated || session?.apiLastUpdated,
    };
  }

  private loadRows(
    wanted: readonly DiaryKind[],
    load: (name: RecordListName) => Promise<unknown>,
  ): Promise<LoadedRow[]> {
    // Holds promises, not results: the rows load side by side, so one may ask for a list that
    // another is still waiting for. The map lasts for one call, so the next diary asks for its
    // lists again.
    const lists = new Map<RecordListName, Promise<unknown>>();
    const readList = ((name: RecordListName) => {
      if (!lists.has(name)) lists.set(name, load(name));
      return lists.get(name);
    }) as ReadList;
    return Promise.all(
      wanted.map(async (row) => {
        // Bound because a row calls it as a plain function, where `get` would lose its `this`.
        const service = this.injector.get.bind(this.injector);
        const { of, reads = [] } = row;
        // A row's own `load` goes before `of`; with neither, the records are empty. This inner
        // `lists` holds the results for `reads` and hides the map, which `readList` still uses.
        const [records = [], ...lists] = await Promise.all([
          row.load?.(readList, service) ?? (of && readList(of.listName)),
          ...reads.map(readList),
        ]);
        // Relies on `Promise.all` keeping the order: `['allPaddocks']` and its one result become
        // `{ allPaddocks: [...] }`.
        const farm = Object.fromEntries(reads.map((name, index) => [name, lists[index]]));
        return { row, records, farm: farm as LoadedRow['farm'] };
      }),
    );
  }
}
