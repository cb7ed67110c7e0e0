import { type Diary, DiaryService } from '@/features/diary/diary.service';
import { type PageName } from '@/navigation/page-names';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';

import { type Chance } from '../../../dev-server/sample/chance.ts';
import { type ExpectedRecords, type Entry } from './expected-records';
import { type Count, say } from './calendar';
import { type TestApp } from './test-app';
import { type Row, type Screen } from './screen';

/** What somebody sees who looks through the app in one half-day. */
export class ScreenChecks {
  private readonly screens = new Map<string, Screen>();

  private constructor(
    readonly phone: TestApp,
    private readonly book: ExpectedRecords,
    readonly now: Count,
    private readonly chance: Chance,
    readonly diary: Diary,
  ) {}

  static async at(phone: TestApp, book: ExpectedRecords, now: Count, chance: Chance): Promise<ScreenChecks> {
    return new ScreenChecks(phone, book, now, chance, await phone.get(DiaryService).loadDiary(true));
  }

  /** Once in a look; then the page is at hand. */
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

  /** Nobody opens each record every day. */
  some<T>(all: readonly T[]): T[] {
    return all.length ? [this.chance.oneOf(all)] : [];
  }

  /** What the book says that this phone has to know. */
  known(list: PageName): Entry[] {
    return this.book.known(this.phone, list);
  }

  /** When milk may go into the vat again, at the earliest. */
  milkClear({ doses, isSold }: Entry): Count {
    if (isSold) return 0;
    return Math.max(...doses.map(({ clear, knownTo }) => (knownTo.has(this.phone) ? clear : 0)), 0);
  }

  /** What has to stand beside a treatment that goes on, and on its page. Nothing where the book can't tell. */
  nextDose({ externalGUID }: AnyRecord) {
    if (!this.book.find(externalGUID)?.interval) return undefined;
    const { given, due } = this.book.nextDose(this.phone, externalGUID!);
    if (due === undefined) return { listed: 'All Doses Given' };
    const half = due % 2 ? 'PM' : 'AM';
    const days = Math.floor(due / 2) - Math.floor(this.now / 2);
    const when = ['', 'Tomorrow '][days] ?? `${say(due).slice(0, -2)}`;
    return {
      listed: due < this.now ? 'Dose Overdue' : `Due ${when}${half}`,
      next: `${given + 1} ${say(due).slice(4)}`,
    };
  }

  /** Names records so that somebody can find them. */
  tell(id: string | undefined): string {
    const entry = this.book.find(id);
    return entry
      ? `${entry.about} of ${say(entry.from)}, entered by ${entry.by.owner}`
      : `${id}, which nobody entered`;
  }

  /** What a list has too little or too much. */
  differences(list: PageName, listed: readonly (string | undefined)[]): string[] {
    const known = this.known(list).map(({ id }) => id);
    const isWrong = (id: string | undefined, place: number) =>
      listed.indexOf(id) !== place || !(known.includes(id!) || this.book.find(id)?.isRemoved);
    return [
      ...known.filter((id) => !listed.includes(id)).map((id) => `lacks ${this.tell(id)}`),
      ...listed.filter(isWrong).map((id) => `has ${this.tell(id)}`),
    ];
  }

  end() {
    for (const screen of this.screens.values()) screen.close();
  }
}
