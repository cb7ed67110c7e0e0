import { type PageName } from '@/navigation/page-names';

import { type Count } from './calendar';
import { type TestApp } from './test-app';

/** Something that a person has done, and the phones that have to know it by now. */
export interface Deed {
  readonly by: TestApp;
  isSent: boolean;
  readonly knownTo: Set<TestApp>;
}

interface Dose extends Deed {
  readonly at: Count;
  /** When milk may go into the vat again after it, at the earliest. */
  readonly clear: Count;
}

interface Plan extends Deed {
  readonly doses: number;
}

/** A record, as a farmer would write it into a pocket book. */
export interface Entry extends Deed {
  readonly id: string;
  /** The page that lists it. */
  readonly list: PageName;
  /** The cow, the mob, or the paddocks. */
  readonly about: string;
  /** Those of the mob that are named one by one. */
  readonly cows?: readonly string[];
  readonly from: Count;
  /** Until when stock stays off the paddocks, at the least. */
  readonly offUntil?: Count;
  /** How far doses are apart. */
  readonly interval?: Count;
  readonly doses: readonly Dose[];
  /** What each person has said of how many there are to be: more, if anything. */
  readonly plans: readonly Plan[];
  isRemoved?: boolean;
  isSold?: boolean;
}

/** The season once more, in the plainest possible way: no rule of the app has a part in it. */
export class ExpectedRecords {
  private readonly entries = new Map<string, Entry>();
  private readonly news = new Set<Deed>();

  enter(by: TestApp, said: Pick<Entry, 'id' | 'list' | 'about' | 'cows' | 'from' | 'offUntil' | 'interval'>) {
    const before = this.entries.get(said.id);
    const { doses = [], plans = [], isRemoved } = before ?? {};
    const entry = this.told({ ...said, ...deed(by), doses, plans, isRemoved });
    // Two people may treat a sick cow before they hear of each other. Then nobody can say which plan holds.
    if (before?.list === said.list) {
      for (const phone of before.knownTo) entry.knownTo.add(phone);
      Object.assign(entry, { interval: undefined });
    }
    this.entries.set(said.id, entry);
  }

  dose(by: TestApp, id: string, at: Count, clear: Count) {
    const entry = this.entries.get(id)!;
    Object.assign(entry, { doses: [...entry.doses, this.told({ at, clear, ...deed(by) })] });
  }

  plan(by: TestApp, id: string, doses: number) {
    const entry = this.entries.get(id)!;
    Object.assign(entry, { plans: [...entry.plans, this.told({ doses, ...deed(by) })] });
  }

  /** In how many half-days a phone knows of doses, and when the next one is due; nothing where all were given. */
  nextDose(phone: TestApp, id: string) {
    const { from, interval = 0, doses, plans } = this.entries.get(id)!;
    const isKnown = ({ knownTo }: Deed) => knownTo.has(phone);
    const given = [...new Set(doses.filter(isKnown).map(({ at }) => at))].sort((one, other) => one - other);
    const { length } = given;
    const planned = Math.max(...plans.filter(isKnown).map((plan) => plan.doses));
    const inPlan = Math.min(from, ...given) + length * interval;
    const due = Math.max(inPlan, ...given.map((at) => at + interval));
    return { given: length, due: length < planned ? due : undefined };
  }

  /** It may come back, when somebody else has changed it without knowing. */
  remove(id: string) {
    this.entries.get(id)!.isRemoved = true;
  }

  /** No milk will come from her. */
  sell(id: string) {
    this.entries.get(id)!.isSold = true;
  }

  /** The phone has sent what was done on it, and heard what others had sent before. */
  synced(phone: TestApp) {
    for (const deed of this.news) {
      deed.isSent ||= deed.by === phone;
      if (deed.isSent) deed.knownTo.add(phone);
      if (deed.knownTo.size === 2) this.news.delete(deed);
    }
  }

  find(id: string | undefined): Entry | undefined {
    return this.entries.get(id!);
  }

  /** What a phone has to show in a list. */
  known(phone: TestApp, list: PageName): Entry[] {
    return [...this.entries.values()].filter(
      (entry) => entry.list === list && entry.knownTo.has(phone) && !entry.isRemoved,
    );
  }

  private told<D extends Deed>(deed: D): D {
    this.news.add(deed);
    return deed;
  }
}

function deed(by: TestApp): Deed {
  return { by, isSent: !by.server.offline, knownTo: new Set([by]) };
}
