import { SelectButton } from '@/components/select-button-list/select-button';

/** A question of a form and its fixed answers. An answer that is shown in other words is a `SelectButton`. */
export interface OptionList {
  readonly label: string;
  readonly rows: readonly (readonly (string | SelectButton)[])[];
  readonly required?: boolean;
  /** Asks what "Other" means. */
  readonly otherLabel?: string;
}

/** Keeps the shape of a row that has an answer less. */
export const noOption = new SelectButton('', '', 'bg-transparent');

/** An answer as it is shown, also one that isn't in the list. */
export function optionText({ rows }: OptionList, value: string | null | undefined): string {
  const shown = rows.flat().find((option) => typeof option !== 'string' && option.value === value);
  return (shown as SelectButton | undefined)?.label ?? value ?? '';
}

export function hasOption({ rows }: OptionList, value: unknown): boolean {
  return rows.flat().some((option) => (typeof option === 'string' ? option : option.value) === value);
}
