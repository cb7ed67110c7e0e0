import { type PageName } from '@/navigation/page-names';

import { type Count } from './calendar';
import { type Phone } from './phone';

/** Something that a person has done, and the phones that have to know it by now. */
interface Deed {
  readonly by: Phone;
  isSent: boolean;
  readonly knownTo: Set<Phone>;
}

interface Dose extends Deed {
  /** When milk may go into the vat again after it, at the earliest. */
  readonly clear: Count;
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
  readonly doses: readonly Dose[];
  isRemoved?: boolean;
  isSold?: boolean;
}

/** The season once more, in the plainest possible way: no rule of the app has a part in it. */
export class Book {
  private readonly entries = new Map<string, Entry>();
  private readonly news = new Set<Deed>();

  enter(by: Phone, said: Pick<Entry, 'id' | 'list' | 'about' | 'cows' | 'from' | 'offUntil'>) {
    const before = this.entries.get(said.id);
    const { doses = [], isRemoved } = before ?? {};
    const entry = this.told({ ...said, ...deed(by), doses, isRemoved });
    // Two people may treat a sick cow before they hear of each other.
    if (before?.list === said.list) for (const phone of before.knownTo) entry.knownTo.add(phone);
    this.entries.set(said.id, entry);
  }

  dose(by: Phone, id: string, clear: Count) {
    const entry = this.entries.get(id)!;
    this.entries.set(
      id,
      Object.assign(entry, { doses: [...entry.doses, this.told({ clear, ...deed(by) })] }),
    );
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
  synced(phone: Phone) {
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
  known(phone: Phone, list: PageName): Entry[] {
    return [...this.entries.values()].filter(
      (entry) => entry.list === list && entry.knownTo.has(phone) && !entry.isRemoved,
    );
  }

  private told<D extends Deed>(deed: D): D {
    this.news.add(deed);
    return deed;
  }
}

function deed(by: Phone): Deed {
  return { by, isSent: !by.line.offline, knownTo: new Set([by]) };
}
