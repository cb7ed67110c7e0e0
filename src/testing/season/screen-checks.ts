import { type Diary, DiaryService } from '@/features/diary/diary.service';
import { type PageName } from '@/navigation/page-names';
import { type WayTo } from '@/navigation/way-to';

import { type Chance } from '../../../dev-server/sample/chance.ts';
import { backInVat, type ExpectedRecords, type Entry, milkClear, nextDose } from './expected-records';
import { type Count, say } from './calendar';
import { type TestApp } from './test-app';
import { type Row, type Screen } from './screen';

/** All that a phone's app shows in one half-day, for the agreements to compare. */
export class ScreenChecks {
  private readonly screens = new Map<string, Screen>();
  private readonly treatments: readonly Entry[];
  private described?: string;

  private constructor(
    readonly phone: TestApp,
    private readonly expected: ExpectedRecords,
    readonly now: Count,
    private readonly chance: Chance,
    readonly diary: Diary,
  ) {
    this.treatments = expected.treatments(phone);
  }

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

  find(id: string): Entry | undefined {
    return this.expected.find(this.phone, id);
  }

  /** From when on the milk of its cow or mob may go into the vat. */
  milkClear(entry: Entry): Count {
    return milkClear(entry, this.treatments, this.now);
  }

  backInVat(entry: Entry): Count {
    return backInVat(entry, this.treatments, this.now);
  }

  /** The expected texts of the next dose in the list and on the page. */
  nextDose(id: string) {
    const entry = this.find(id);
    const due = entry && nextDose(entry);
    if (due === undefined) return { listed: 'All Doses Given' };
    const half = due % 2 ? 'PM' : 'AM';
    const days = Math.floor(due / 2) - Math.floor(this.now / 2);
    const when = ['', 'Tomorrow '][days] ?? `${say(due).slice(0, -2)}`;
    return {
      listed: due < this.now ? 'Dose Overdue' : `Due ${when}${half}`,
      next: `${entry!.given.length + 1} ${say(due).slice(4)}`,
    };
  }

  /** For messages: "87 of Thu 2 Jul 2026 PM, entered by aroha" */
  describe(id: string): string {
    const entry = this.find(id);
    this.described = entry?.about;
    return entry
      ? `${entry.about} of ${say(entry.from)}, entered by ${entry.by.owner}`
      : `${id}, which nobody entered`;
  }

  /** All that was entered of what was described last. */
  get story(): string {
    return this.described ? this.expected.storyOf(this.described) : '';
  }

  /** Records that are missing in a list, or shouldn't be there. */
  differences(list: PageName, listed: readonly string[]): string[] {
    const known = this.known(list).map(({ id }) => id);
    const isWrong = (id: string, index: number) =>
      listed.indexOf(id) !== index || !(known.includes(id) || this.expected.mayBeOn(list, id));
    return [
      ...known.filter((id) => !listed.includes(id)).map((id) => `lacks ${this.describe(id)}`),
      ...listed.filter(isWrong).map((id) => `has ${this.describe(id)}`),
    ];
  }

  end() {
    for (const screen of this.screens.values()) screen.close();
  }
}
