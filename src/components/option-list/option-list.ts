import { SelectButton } from '@/components/select-button-list/select-button';

/** A question of a form and its fixed answers. An answer that is shown in other words is a `SelectButton`. */
export interface OptionList {
  readonly label: string;
  /** Of its part in the page's form. */
  readonly name: string;
  readonly rows: readonly (readonly (string | SelectButton)[])[];
  readonly required?: boolean;
  /** Chosen at the start when nothing is stored. */
  readonly defaultValue?: string;
  /** Asks what "Other" means. */
  readonly otherLabel?: string;
}

/** Keeps the shape of a row that has an answer less. */
export const noOption = new SelectButton('', '', 'bg-transparent');
