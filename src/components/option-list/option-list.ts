import { SelectButton } from '@/components/select-button-list/select-button';

/** A question of a form and its fixed answers. An answer that is shown in other words is a `SelectButton`. */
export interface OptionList {
  readonly label: string;
  readonly rows: readonly (readonly (string | SelectButton)[])[];
  readonly required?: boolean;
  /** Asks what "Other" means. */
  readonly otherLabel?: string;
}

/** An invisible filler for a row that has one answer less. */
export const noOption = new SelectButton('', '', 'bg-transparent');

/** The label of an answer. One that isn't in the list is returned as it is. */
export function optionText({ rows }: OptionList, value: string | null | undefined): string {
  const shown = rows.flat().find((option) => typeof option !== 'string' && option.value === value);
  return (shown as SelectButton | undefined)?.label ?? value ?? '';
}

export function hasOption({ rows }: OptionList, value: unknown): boolean {
  return rows.flat().some((option) => (typeof option === 'string' ? option : option.value) === value);
}
