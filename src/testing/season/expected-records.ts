import { type PageName } from '@/navigation/page-names';

import { type Count } from './calendar';
import { type TestApp } from './test-app';

/** Something that was entered, and the phones that have downloaded it by now. */
export interface Update {
  readonly by: TestApp;
  isSent: boolean;
  readonly knownTo: Set<TestApp>;
}

interface Dose extends Update {
  readonly at: Count;
  /** The earliest time for milk to go into the vat again. */
  readonly clear: Count;
}

interface Plan extends Update {
  readonly doses: number;
}

/** What the test knows of a record, independent of the app's rules. */
export interface Entry extends Update {
  readonly id: string;
  /** The page that lists it. */
  readonly list: PageName;
  /** The list of a sick animal before it was treated. It stays there, too. */
  readonly firstList?: PageName;
  /** The cow, the mob, or the paddocks. */
  readonly about: string;
  /** The numbers of cows that the mob's record names. */
  readonly cows?: readonly string[];
  readonly from: Count;
  /** The earliest time for stock to return to the paddocks. */
  readonly offUntil?: Count;
  /** Between two doses. */
  readonly interval?: Count;
  readonly doses: readonly Dose[];
  /** The planned numbers of doses, as entered. The highest one holds. */
  readonly plans: readonly Plan[];
  isRemoved?: boolean;
  isSold?: boolean;
}

/** All records of the season, kept a second time without any of the app's rules. */
export class ExpectedRecords {
  private readonly entries = new Map<string, Entry>();
  private readonly unsynced = new Set<Update>();

  /** `atFirst` are the ids of records that the farm had before. */
  constructor(private readonly atFirst: ReadonlySet<unknown> = new Set()) {}

  enter(by: TestApp, said: Pick<Entry, 'id' | 'list' | 'about' | 'cows' | 'from' | 'offUntil' | 'interval'>) {
    const before = this.entries.get(said.id);
    const { doses = [], plans = [], isRemoved, list, firstList = list } = before ?? {};
    const entry = this.track({ ...said, ...updateBy(by), doses, plans, isRemoved, firstList });
    // Two people have treated a sick cow without knowing of each other: either plan may hold.
    if (before?.list === said.list) {
      for (const phone of before.knownTo) entry.knownTo.add(phone);
      Object.assign(entry, { interval: undefined });
    }
    this.entries.set(said.id, entry);
  }

  dose(by: TestApp, id: string, at: Count, clear: Count) {
    const entry = this.entries.get(id)!;
    Object.assign(entry, { doses: [...entry.doses, this.track({ at, clear, ...updateBy(by) })] });
  }

  plan(by: TestApp, id: string, doses: number) {
    const entry = this.entries.get(id)!;
    Object.assign(entry, { plans: [...entry.plans, this.track({ doses, ...updateBy(by) })] });
  }

  /** How many doses a phone knows of, and when the next one is due; `undefined` if all were given. */
  nextDose(phone: TestApp, id: string) {
    const { from, interval = 0, doses, plans } = this.entries.get(id)!;
    const isKnown = ({ knownTo }: Update) => knownTo.has(phone);
    const given = [...new Set(doses.filter(isKnown).map(({ at }) => at))].sort((one, other) => one - other);
    const { length } = given;
    const planned = Math.max(...plans.filter(isKnown).map((plan) => plan.doses));
    const inPlan = Math.min(from, ...given) + length * interval;
    const due = Math.max(inPlan, ...given.map((at) => at + interval));
    return { given: length, due: length < planned ? due : undefined };
  }

  /** The record may come back if another phone has changed it without knowing that it was removed. */
  remove(id: string) {
    this.entries.get(id)!.isRemoved = true;
  }

  /** From now on, no milk of hers is withheld. */
  sell(id: string) {
    this.entries.get(id)!.isSold = true;
  }

  /** The phone has sent its updates, and downloaded those that others had sent before. */
  synced(phone: TestApp) {
    for (const update of this.unsynced) {
      update.isSent ||= update.by === phone;
      if (update.isSent) update.knownTo.add(phone);
      if (update.knownTo.size === 2) this.unsynced.delete(update);
    }
  }

  find(id: string | undefined): Entry | undefined {
    return this.entries.get(id!);
  }

  lists(): PageName[] {
    return [...new Set([...this.entries.values()].map(({ list }) => list))];
  }

  /** The records that a phone has to show in a list. */
  known(phone: TestApp, list: PageName): Entry[] {
    return [...this.entries.values()].filter(
      (entry) => entry.list === list && entry.knownTo.has(phone) && !entry.isRemoved,
    );
  }

  /** Whether a record that a list needn't show may still be there. */
  mayBeOn(list: PageName, id: string): boolean {
    const entry = this.find(id);
    return this.atFirst.has(id) || !!entry?.isRemoved || entry?.firstList === list;
  }

  private track<U extends Update>(update: U): U {
    this.unsynced.add(update);
    return update;
  }
}

function updateBy(by: TestApp): Update {
  return { by, isSent: !by.server.offline, knownTo: new Set([by]) };
}
