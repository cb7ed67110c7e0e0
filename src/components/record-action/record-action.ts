import { type Tone } from '@/navigation/modals';

/**
 * What can be done with records, as far as a button needs to know it: the same object stands on a detail page,
 * behind a row of a list and in the diary. What it asks and changes is its subject's matter.
 */
export interface RecordAction<T> {
  label(records: T[]): string;
  /** "danger" removes. */
  readonly tone?: Tone;
}

/** A person has chosen to do this with these records. */
export interface ChosenAction<T> {
  action: RecordAction<T>;
  records: T[];
}
