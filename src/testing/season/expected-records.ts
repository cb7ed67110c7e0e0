import { type PageName } from '@/navigation/page-names';

import { type Count } from './calendar';
import { type TestApp } from './test-app';

/** What people know of a record. Each part may be told, and told anew, by another one. */
interface Told {
  /** The page that lists it. That of a sick animal changes when she is treated. */
  readonly list: PageName;
  /** The cow, the mob, or the paddocks. */
  readonly about: string;
  /** The numbers of cows that the mob's record names. */
  readonly cows?: readonly string[];
  readonly from: Count;
  /** The earliest time for stock to return to the paddocks. */
  readonly offUntil?: Count;
  /** How many doses are planned, and the time between two. */
  readonly doses?: number;
  readonly interval?: Count;
  /** How long the drug keeps milk out of the vat, as its label says. */
  readonly withheld?: Count;
  /** When the treatment was completed, and after how many planned doses. */
  readonly end?: Count;
  readonly completes?: number;
  readonly isRemoved?: boolean;
  /** What became of a cow that didn't return to the vat. */
  readonly outcome?: string;
}

/** Something that was entered, and the phones that have downloaded it by now. */
interface Update extends Partial<Told> {
  readonly by: TestApp;
  isSent: boolean;
  readonly knownTo: Set<TestApp>;
  /** What was known of the record by then. */
  readonly after: readonly Update[];
  /** When a dose was given. */
  readonly dose?: Count;
}

/** A record as one phone has to know it. */
export interface Entry extends Told, Pick<Update, 'by'> {
  readonly id: string;
  readonly given: readonly Count[];
}

/** The lists of treatments that may keep milk out of the vat. */
export const courses = [
  'AnimalTreatmentsListPage',
  'DrenchTreatmentsListPage',
  'DryCowTreatmentsListPage',
] as const;
const [ofCows] = courses;

const figures = ['from', 'doses', 'interval', 'withheld', 'end', 'completes'] as const;

/** All records of the season, kept a second time without any of the app's rules. */
export class ExpectedRecords {
  private readonly updates = new Map<string, Update[]>();
  private readonly unsynced = new Set<Update>();

  /** `atFirst` are the ids of records that the farm had before. */
  constructor(private readonly atFirst: ReadonlySet<unknown> = new Set()) {}

  tell(by: TestApp, id: string, told: Partial<Told> & Pick<Update, 'dose'>) {
    const after = this.knownOf(id, by);
    const update = { ...told, by, isSent: !by.server.offline, knownTo: new Set([by]), after };
    this.updates.set(id, [...(this.updates.get(id) ?? []), update]);
    this.unsynced.add(update);
  }

  private knownOf(id: string, phone: TestApp): readonly Update[] {
    return this.updates.get(id)?.filter(({ knownTo }) => knownTo.has(phone)) ?? [];
  }

  /** The phone has sent its updates, and downloaded those that others had sent before. */
  synced(phone: TestApp) {
    for (const update of this.unsynced) {
      update.isSent ||= update.by === phone;
      if (update.isSent) update.knownTo.add(phone);
      if (update.knownTo.size === 2) this.unsynced.delete(update);
    }
  }

  isKnownToAll(id: string): boolean {
    return this.updates.get(id)!.every(({ knownTo }) => knownTo.size === 2);
  }

  find(phone: TestApp, id: string): Entry | undefined {
    const known = this.knownOf(id, phone);
    if (!known.length) return undefined;
    const entry = entryOf(id, known);
    // A removal gives way to a dose that its author didn't know of, and to a longer withholding.
    const isRemoved = known.some(
      ({ isRemoved, after }) =>
        isRemoved &&
        known.every((update) => update.dose === undefined || after.includes(update)) &&
        clearOf(entry, -Infinity) <= clearOf(entryOf(id, after), -Infinity),
    );
    return { ...entry, isRemoved };
  }

  /** For messages: all that was told of a cow, a mob or a place, and by whom. */
  storyOf(about: string): string {
    const story = [...this.updates].filter(([, updates]) => updates.some((update) => update.about === about));
    const lines = story.flatMap(([id, updates]) => [
      id,
      ...updates.map((update) => {
        const told = { ...update, by: undefined, isSent: undefined, knownTo: undefined, after: undefined };
        return `  ${[...update.knownTo].map(({ owner }) => owner).join(', ')}: ${JSON.stringify(told)}`;
      }),
    ]);
    return lines.join('\n');
  }

  lists(): PageName[] {
    return [...new Set([...this.updates.values()].flat().flatMap(({ list }) => list ?? []))];
  }

  /** The records that a phone has to show in a list. */
  known(phone: TestApp, list: PageName): Entry[] {
    return [...this.updates]
      .filter(([, updates]) => updates.some((update) => update.list === list))
      .flatMap(([id]) => this.find(phone, id) ?? [])
      .filter((entry) => entry.list === list && !entry.isRemoved);
  }

  /** Whether a record that a list needn't show may still be there, as one that was changed and removed at once. */
  mayBeOn(list: PageName, id: string): boolean {
    const isThere = (update: Update) => update.list === list || update.isRemoved;
    return this.atFirst.has(id) || !!this.updates.get(id)?.some(isThere);
  }

  /** All treatments that may keep milk out of the vat. */
  treatments(phone: TestApp): Entry[] {
    return courses.flatMap((list) => this.known(phone, list));
  }
}

/** What was told last holds. Where people didn't know of each other, it is what keeps milk out for longest. */
function entryOf(id: string, known: readonly Update[]): Entry {
  const last = Object.assign({}, ...known) as Told;
  const longest = figures
    .filter((field) => last[field] !== undefined)
    .map((field) => [field, Math.max(...uncorrected(known, field))]);
  const told: Told = { ...last, ...Object.fromEntries(longest) };
  const given = [...new Set(known.flatMap(({ dose }) => dose ?? []))].sort((one, other) => one - other);
  // What was done before a planned start moves it, unless that was known to whoever has corrected the start.
  const [first = told.end] = given;
  const isFirst = ({ dose, end }: Update) => (given.length ? dose : end) === first;
  const isKnown = known.some(({ from, after }) => from !== undefined && after.some(isFirst));
  const from = first === undefined || isKnown ? told.from : Math.min(told.from, first);
  return { ...told, from, by: known[0].by, id, given };
}

/** The figures that nobody has corrected who knew of them. */
function uncorrected(known: readonly Update[], field: (typeof figures)[number]): Count[] {
  const said = known.filter((update) => update[field] !== undefined);
  return said
    .filter((update) => !said.some(({ after }) => after.includes(update)))
    .map((update) => update[field]!);
}

/** From when on the milk of a cow or mob may go into the vat: none of what she was given is in it any more. */
export function milkClear(entry: Entry, treatments: readonly Entry[], now: Count): Count {
  return Math.max(clearOf(entry, now), ...othersFor(entry, treatments, now).map((one) => clearOf(one, now)));
}

/** When a mob was in the vat again after something that withholds no milk. */
export function backInVat(entry: Entry, treatments: readonly Entry[], now: Count): Count {
  const others = othersFor(entry, treatments, now);
  const whileWithheld = (back: Count): Count => {
    const other = others.find((one) => one.from <= back && clearOf(one, now) > back);
    return other ? whileWithheld(clearOf(other, now)) : back;
  };
  return whileWithheld(clearOf(entry, now));
}

function othersFor(entry: Entry, treatments: readonly Entry[], now: Count): readonly Entry[] {
  return treatments.filter(
    (other) => other.id !== entry.id && isAlsoFor(entry, other) && keepsOut(other, now),
  );
}

/** When the next dose has to be given; `undefined` if none is to come. */
export function nextDose({ from, interval = 0, given, doses = 1, end, completes = 0 }: Entry) {
  const isOver = end !== undefined && doses <= completes;
  if (isOver || given.length >= doses) return undefined;
  return Math.max(from + given.length * interval, ...given.map((at) => at + interval));
}

/** The same, as far as this treatment goes. The half-day of the last dose doesn't count. */
export function clearOf(entry: Entry, now: Count): Count {
  const { from, interval = 0, given, doses = 1, end = from, withheld, outcome } = entry;
  if (outcome === 'Sold') return 0;
  const afterLast = withheld ? withheld + 1 : 0;
  const due = nextDose(entry);
  if (due !== undefined) {
    const isLate = due < now && !outcome;
    const last = (isLate ? now : due) + (doses - given.length - 1) * interval;
    return Math.max(last + afterLast, isLate ? now + 1 : last);
  }
  const dates = [from, end, ...given];
  // What is dated before the start shows that the start was corrected: the last dose had its turn from there.
  const turnOf = (dose: number) => from + (dose - 1) * interval;
  if (given[0] < from) dates.push(turnOf(given.length));
  // What was completed after the last dose was given as planned, though not recorded.
  if (Math.max(...given) < end && end < from) dates.push(turnOf(doses));
  return Math.max(...dates) + afterLast;
}

/** One that was only planned, or ended otherwise without a withholding, keeps nobody else out of the vat. */
function keepsOut({ from, given, end, withheld, outcome }: Entry, now: Count): boolean {
  const isGiven = given.length > 0 || end !== undefined;
  return outcome ? isGiven && !!withheld : isGiven || from <= now;
}

/** A cow's treatment doesn't withhold her mob, but that of a mob withholds the cows that it names. */
function isAlsoFor({ list, about }: Entry, other: Entry): boolean {
  if (other.list === ofCows) return list === ofCows && other.about === about;
  return !!other.withheld && !!(list === ofCows ? other.cows?.includes(about) : other.about === about);
}
