import { inject, Injectable, Injector } from '@angular/core';

import { afterPaint } from '@/core/async/after-paint';
import { Clock } from '@/core/dates/clock';
import { type Moment } from '@/core/dates/time';
import { TankerEtaService } from '@/features/dashboard/tanker-eta.service';
import { type RecordListName } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { FarmUsersService } from '@/server/farm-data/farm-users.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { type DiaryKind, type LoadedKind, type ReadList } from './diary-kind';
import { diaryKinds } from './diary-kinds';
import { type TimelineInfo, timelineOf } from './timeline';
import { type TodosData, todosOf } from './todos';

export interface Diary {
  readonly todos: TodosData;
  /** Only where it was asked for. */
  readonly timeline?: TimelineInfo;
  /** Nothing when no tanker is on its way. */
  readonly nextTanker?: Moment;
  readonly lastSync?: Moment;
}

/** Puts together what the diary shows of the current farm. */
@Injectable({ providedIn: 'root' })
export class DiaryService {
  private readonly clock = inject(Clock);
  private readonly farmService = inject(FarmService);
  private readonly farmUsersService = inject(FarmUsersService);
  private readonly injector = inject(Injector);
  private readonly tankerEtaService = inject(TankerEtaService);
  private readonly userSessionService = inject(UserSessionService);

  /** The to-do list opens the app, so it doesn't wait for what only the timeline shows, nor for what is done. */
  async loadDiary(withTimeline = false): Promise<Diary> {
    // Years of records: whoever taps the timeline sees first that it opens.
    if (withTimeline) await afterPaint();
    const [kinds, users, farm, arrivals, session] = await Promise.all([
      withTimeline
        ? this.loadKinds(diaryKinds, (name) => this.farmService.load(name))
        : this.loadKinds(
            diaryKinds.filter(({ todos }) => todos),
            (name) => this.farmService.loadOpen(name),
          ),
      this.farmUsersService.loadUsers(),
      this.farmService.loadCurrentFarmSummary(),
      this.tankerEtaService.loadNextTankerEtaMap(),
      this.userSessionService.loadSession(),
    ]);
    const now = this.clock.now();
    const nameOfUser = (id: number) => this.farmUsersService.getUserDisplayName(id, users);
    return {
      todos: todosOf(kinds, now),
      timeline: withTimeline ? timelineOf(kinds, nameOfUser, now) : undefined,
      nextTanker: farm && arrivals.get(farm.id),
      lastSync: session?.localLastUpdated || session?.apiLastUpdated,
    };
  }

  private loadKinds(
    wanted: readonly DiaryKind[],
    load: (name: RecordListName) => Promise<unknown>,
  ): Promise<LoadedKind[]> {
    const lists = new Map<RecordListName, Promise<unknown>>();
    const readList = ((name: RecordListName) => {
      if (!lists.has(name)) lists.set(name, load(name));
      return lists.get(name);
    }) as ReadList;
    return Promise.all(
      wanted.map(async (kind) => {
        const service = this.injector.get.bind(this.injector);
        const { of, reads = [] } = kind;
        const [records = [], ...lists] = await Promise.all([
          kind.load?.(readList, service) ?? (of && readList(of.listName)),
          ...reads.map(readList),
        ]);
        const farm = Object.fromEntries(reads.map((name, place) => [name, lists[place]]));
        return { kind, records, farm: farm as LoadedKind['farm'] };
      }),
    );
  }
}
