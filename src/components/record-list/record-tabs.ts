import { split } from '@/core/lists/split';
import { type Message } from '@/core/texts/markup';
import { type RecordAction } from '@/actions/record-action';

/**
 * A record's row in a list: name and detail on the left, summary and state on the right. All texts but the name may
 * have several lines.
 */
export interface RecordRow<T> {
  readonly name: string;
  readonly detail?: Message;
  readonly summary?: RowText;
  readonly state?: RowText;
  /** A badge for records that differ from the rest. */
  readonly mark?: string;
  /** Actions that appear on the left when the row is swiped to the right. */
  readonly before?: readonly RecordAction<T>[];
  /** Actions that appear on the right when the row is swiped to the left. */
  readonly after?: readonly RecordAction<T>[];
  /** The record has no page: a tap does nothing. */
  readonly isAll?: boolean;
  /** The records that the actions change, if the row stands for several. */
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
  /** Shown after the heading, which is then smaller. */
  readonly count?: number;
  readonly paged?: boolean;
  readonly folds?: Fold;
  /** Shown while the section has no records. */
  readonly orElse?: string;
  readonly records: readonly T[];
  /** Called only for the rows that are drawn. */
  readonly row: (record: T) => RecordRow<T>;
}

interface Fold {
  /** Identifies the section within its tab, also when its heading changes. */
  readonly key: string | number;
  readonly isOpenAtFirst: boolean;
}

type RowOf<T> = RecordSection<T>['row'];

export function section<T>(heading: Message, records: readonly T[], row: RowOf<T>): RecordSection<T> {
  return { heading, records, row };
}

/** For what can wait: a smaller heading, with the number of records. */
export function counted<T>(heading: Message, records: readonly T[], row: RowOf<T>): RecordSection<T> {
  return { heading, records, row, count: records.length };
}

export function withoutHeading<T>(records: readonly T[], row: RowOf<T>): RecordSection<T> {
  return { records, row };
}

/** A heading over the sections that follow, smaller if it has a count. */
export function headingOver<T>(heading: Message, count?: number): RecordSection<T> {
  return { heading, count, records: [], row: () => ({ name: '' }) };
}

/** For lists that grow from season to season: shows 50 records, and more after "View More". */
export function paged<T>(section: RecordSection<T>): RecordSection<T> {
  return { ...section, paged: true };
}

/** Adds a text that is shown while the section has no records. */
export function orElse<T>(section: RecordSection<T>, text: string): RecordSection<T> {
  return { ...section, orElse: text };
}

/**
 * A section that a tap on its heading opens and closes. It stays like that until the page closes or another farm is
 * chosen. Without records, it isn't shown.
 */
export function folding<T>(
  key: Fold['key'],
  section: RecordSection<T>,
  isOpenAtFirst = true,
): RecordSection<T> {
  return { ...section, folds: { key, isOpenAtFirst } };
}

/** The section as it is shown while the records load. */
export function emptied<T>(section: RecordSection<T>): RecordSection<T> {
  return { ...section, records: [], count: section.count && 0, orElse: undefined };
}

type AboutTab = Pick<RecordTab<unknown>, 'label' | 'count' | 'notes' | 'isOnDemand'>;

export class RecordTab<T> {
  readonly label: string;
  readonly count: number = 0;
  readonly notes: readonly string[] = [];
  /** Its records load when the tab is opened. Until then it has no headings: they would seem to have no records. */
  readonly isOnDemand: boolean = false;
  private madeSections?: readonly RecordSection<T>[];

  constructor(
    /** The tab's name for other pages and analytics. */
    readonly value: string,
    private readonly makeSections: () => readonly RecordSection<T>[],
  ) {
    this.label = value;
  }

  /** Computed when the tab is first shown. */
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

  /** The tab as it is shown while the records load. */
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

/** Records that wait for the same action: first those that are due, counted on the badge, then the others. */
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

/** For a tab that takes time to compute, such as years of finished records. */
export function tabOnDemand<T>(value: string, sections: () => RecordSection<T>[]): RecordTab<T> {
  return new RecordTab(value, sections).onDemand();
}
