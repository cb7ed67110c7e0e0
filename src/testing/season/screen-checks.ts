import { type Diary, DiaryService } from '@/features/diary/diary.service';
import { type PageName } from '@/navigation/page-names';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';

import { type Chance } from '../../../dev-server/sample/chance.ts';
import { type ExpectedRecords, type Entry } from './expected-records';
import { type Count, say } from './calendar';
import { type TestApp } from './test-app';
import { type Row, type Screen } from './screen';

/** All that a phone's app shows in one half-day, for the agreements to compare. */
export class ScreenChecks {
  private readonly screens = new Map<string, Screen>();

  private constructor(
    readonly phone: TestApp,
    private readonly expected: ExpectedRecords,
    readonly now: Count,
    private readonly chance: Chance,
    readonly diary: Diary,
  ) {}

  static async at(
    phone: TestApp,
    expected: ExpectedRecords,
    now: Count,
    chance: Chance,
  ): Promise<ScreenChecks> {
    return new ScreenChecks(phone, expected, now, chance, await phone.get(DiaryService).loadDiary(true));
  }

  /** Each page is opened only once. */
  async open(page: PageName | WayTo): Promise<Screen> {
    const wayTo = (typeof page === 'string' ? [page, {}] : page) as WayTo;
    const key = JSON.stringify(wayTo);
    const screen = this.screens.get(key) ?? (await this.phone.open(wayTo));
    this.screens.set(key, screen);
    return screen;
  }

  /** A list with its last tab open. */
  async openLastTab(page: PageName): Promise<Screen> {
    const list = await this.open(page);
    list.turnToLastTab();
    await this.phone.settle();
    return list;
  }

  /** The page of a record. */
  tap(list: Screen, { record }: Row): Promise<Screen> {
    return this.open(list.wayTo(record));
  }

  /** A random one, if there is any: opening each record every day would take too long. */
  some<T>(all: readonly T[]): T[] {
    return all.length ? [this.chance.oneOf(all)] : [];
  }

  /** All lists on which something was entered. Those of hygiene checks have no rows. */
  lists(): PageName[] {
    return this.expected.lists().filter((page) => page !== 'MhcFarmSummaryPage');
  }

  /** The records that this phone has to show in a list. */
  known(list: PageName): Entry[] {
    return this.expected.known(this.phone, list);
  }

  /** The earliest time for milk to go into the vat again. */
  milkClear({ doses, isSold }: Entry): Count {
    if (isSold) return 0;
    return Math.max(...doses.map(({ clear, knownTo }) => (knownTo.has(this.phone) ? clear : 0)), 0);
  }

  /** The expected texts of the next dose in the list and on the page; `undefined` if either of two plans may hold. */
  nextDose({ externalGUID }: AnyRecord) {
    if (!this.expected.find(externalGUID)?.interval) return undefined;
    const { given, due } = this.expected.nextDose(this.phone, externalGUID!);
    if (due === undefined) return { listed: 'All Doses Given' };
    const half = due % 2 ? 'PM' : 'AM';
    const days = Math.floor(due / 2) - Math.floor(this.now / 2);
    const when = ['', 'Tomorrow '][days] ?? `${say(due).slice(0, -2)}`;
    return {
      listed: due < this.now ? 'Dose Overdue' : `Due ${when}${half}`,
      next: `${given + 1} ${say(due).slice(4)}`,
    };
  }

  /** For messages: "87 of Thu 2 Jul 2026 PM, entered by aroha" */
  describe(id: string | undefined): string {
    const entry = this.expected.find(id);
    return entry
      ? `${entry.about} of ${say(entry.from)}, entered by ${entry.by.owner}`
      : `${id}, which nobody entered`;
  }

  /** Records that are missing in a list, or shouldn't be there. */
  differences(list: PageName, listed: readonly (string | undefined)[]): string[] {
    const known = this.known(list).map(({ id }) => id);
    const isWrong = (id: string | undefined, index: number) =>
      listed.indexOf(id) !== index || !(known.includes(id!) || this.expected.mayBeOn(list, id!));
    return [
      ...known.filter((id) => !listed.includes(id)).map((id) => `lacks ${this.describe(id)}`),
      ...listed.filter(isWrong).map((id) => `has ${this.describe(id)}`),
    ];
  }

  end() {
    for (const screen of this.screens.values()) screen.close();
  }
}
