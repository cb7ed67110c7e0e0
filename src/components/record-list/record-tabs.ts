import { split } from '@/core/lists/split';
import { type Message } from '@/core/texts/markup';
import { type RecordAction } from '@/actions/record-action';

/**
 * What a list says about a record: whom it is about on the left, how it stands on the right. All texts but the name may
 * have several lines.
 */
export interface RecordRow<T> {
  readonly name: string;
  readonly detail?: Message;
  readonly summary?: RowText;
  readonly state?: RowText;
  /** A word set apart, for records that differ from the rest. */
  readonly mark?: string;
  /** What shows on the left when the row is pushed to the right. */
  readonly before?: readonly RecordAction<T>[];
  /** What shows on the right when the row is pushed to the left. */
  readonly after?: readonly RecordAction<T>[];
  /** There is no more to see of it: a tap does nothing. */
  readonly isAll?: boolean;
  /** What the actions change, where the row stands for more than its own record. */
  readonly standsFor?: readonly T[];
}

export type RowText = Message | TonedText;

export interface TonedText {
  readonly text: Message;
  readonly tone: 'late' | 'ready' | 'withheld';
}

export const late = (text: Message): TonedText => ({ text, tone: 'late' });
export const ready = (text: Message): TonedText => ({ text, tone: 'ready' });
export const withheld = (text: Message): TonedText => ({ text, tone: 'withheld' });

export interface RecordSection<T> {
  readonly heading?: Message;
  /** Stands behind a quieter heading. */
  readonly count?: number;
  readonly paged?: boolean;
  readonly folds?: Fold;
  /** Said in the place of its rows while it has none. */
  readonly orElse?: string;
  readonly records: readonly T[];
  /** Asked only for the rows that are drawn. */
  readonly row: (record: T) => RecordRow<T>;
}

interface Fold {
  /** Tells the section from the others of its tab, also when its heading changes. */
  readonly key: string | number;
  readonly isOpenAtFirst: boolean;
}

type RowOf<T> = RecordSection<T>['row'];

export function section<T>(heading: Message, records: readonly T[], row: RowOf<T>): RecordSection<T> {
  return { heading, records, row };
}

/** What can wait: a quieter heading with the number of records behind it. */
export function counted<T>(heading: Message, records: readonly T[], row: RowOf<T>): RecordSection<T> {
  return { heading, records, row, count: records.length };
}

export function withoutHeading<T>(records: readonly T[], row: RowOf<T>): RecordSection<T> {
  return { records, row };
}

/** A heading over the sections that follow; with a number of records it is a quieter one. */
export function headingOver<T>(heading: Message, count?: number): RecordSection<T> {
  return { heading, count, records: [], row: () => ({ name: '' }) };
}

/** What grows from season to season: the first 50, and more when asked for. */
export function paged<T>(section: RecordSection<T>): RecordSection<T> {
  return { ...section, paged: true };
}

/** Tells people how to get records where they have none yet. */
export function orElse<T>(section: RecordSection<T>, text: string): RecordSection<T> {
  return { ...section, orElse: text };
}

/**
 * A tap on its heading closes and opens it. It stays as it was left until the page closes or another farm is chosen,
 * and is not there while it has no records.
 */
export function folding<T>(
  key: Fold['key'],
  section: RecordSection<T>,
  isOpenAtFirst = true,
): RecordSection<T> {
  return { ...section, folds: { key, isOpenAtFirst } };
}

/** As it stands there while the records load. */
export function emptied<T>(section: RecordSection<T>): RecordSection<T> {
  return { ...section, records: [], count: section.count && 0, orElse: undefined };
}

type AboutTab = Pick<RecordTab<unknown>, 'label' | 'count' | 'notes' | 'isOnDemand'>;

export class RecordTab<T> {
  readonly label: string;
  readonly count: number = 0;
  readonly notes: readonly string[] = [];
  /** Reading it may take a second, in which its headings would seem to stand over nothing. */
  readonly isOnDemand: boolean = false;
  private madeSections?: readonly RecordSection<T>[];

  constructor(
    /** What other pages and the analytics call the tab. */
    readonly value: string,
    private readonly makeSections: () => readonly RecordSection<T>[],
  ) {
    this.label = value;
  }

  /** Worked out when the tab is looked at. */
  get sections(): readonly RecordSection<T>[] {
    return (this.madeSections ??= this.makeSections());
  }

  labelled(label: string) {
    return this.but({ label });
  }

  /** How many records want something done now. */
  badged(count: number) {
    return this.but({ count });
  }

  /** Paragraphs beneath the last row. */
  noted(...notes: string[]) {
    return this.but({ notes });
  }

  onDemand() {
    return this.but({ isOnDemand: true });
  }

  /** As it stands there while the records load. */
  emptied() {
    return this.but({ count: 0 }, () => (this.isOnDemand ? [] : this.sections.map(emptied)));
  }

  private but(changes: Partial<AboutTab>, makeSections = this.makeSections): RecordTab<T> {
    const { label, count, notes, isOnDemand } = this;
    const about: AboutTab = { label, count, notes, isOnDemand, ...changes };
    return Object.assign(new RecordTab(this.value, makeSections), about);
  }
}

export function tab<T>(value: string, ...sections: RecordSection<T>[]): RecordTab<T> {
  return new RecordTab(value, () => sections);
}

/** What waits for the same thing: first those for whom it can be done now, as the badge says, then the others. */
export function dueTab<T>(
  value: string,
  headings: readonly [due: string, later: string],
  records: readonly T[],
  isLater: (record: T) => boolean,
  row: (record: T, isDue: boolean) => RecordRow<T>,
): RecordTab<T> {
  const [later, due] = split(records, isLater);
  return tab(
    value,
    section(headings[0], due, (record) => row(record, true)),
    counted(headings[1], later, (record) => row(record, false)),
  ).badged(due.length);
}

/** For what takes time to work out, such as years of finished records in their order. */
export function tabOnDemand<T>(value: string, sections: () => RecordSection<T>[]): RecordTab<T> {
  return new RecordTab(value, sections).onDemand();
}
