import { type Tone } from '@/navigation/modals';

/**
 * What can be done with records, as far as a button needs to know it. The same object stands on a detail page,
 * behind a row of a list and in the diary; it belongs to a service, so that its run outlives them all.
 */
export interface RecordAction<T> {
  label(records: readonly T[]): string;
  /** "danger" removes. */
  readonly tone?: Tone;
  run(records: readonly T[]): unknown;
}
