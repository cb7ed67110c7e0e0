/** One option of a fixed list. Without a label it shows its value. */
export class SelectButton {
  constructor(
    readonly value: string,
    readonly label?: string,
    /** An extra style class: "bg-transparent" makes an empty option an invisible filler of its row. */
    readonly bg?: string,
  ) {}
}

/** An option that is shown as it is stored may be given as its value alone. */
export function optionsOf(options: readonly (string | SelectButton)[]): SelectButton[] {
  return options.map((option) => (typeof option === 'string' ? new SelectButton(option) : option));
}
