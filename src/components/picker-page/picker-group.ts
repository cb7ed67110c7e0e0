/** One entry to pick. `picked` is what the page hears of it. */
export interface PickerOption<T = string> {
  readonly name: string;
  readonly detail?: string;
  readonly picked: T;
  readonly isChosen?: boolean;
}

/** Names as entries, the chosen one marked. */
export function entries(names: readonly string[], chosen?: string): PickerOption[] {
  return names.map((name) => ({ name, picked: name, isChosen: name === chosen }));
}

/** A part of a picker's list. It may hold parts of its own, which stand in the same box of rows. */
export interface PickerGroup<T = string> {
  readonly heading?: string;
  /**
   * Given for a group inside another: it folds when its heading is tapped, and starts like this. Without a heading it
   * stays open.
   */
  readonly isOpen?: boolean;
  readonly count?: number;
  /** Said in place of entries, or about them. */
  readonly text?: string;
  readonly options?: readonly PickerOption<T>[];
  readonly groups?: readonly PickerGroup<T>[];
}

/** What stands in one row: the heading of a group, a text or an entry. */
export interface PickerLine<T> {
  readonly group?: PickerGroup<T>;
  /** The group lies in another that has a heading too. */
  readonly isInner?: boolean;
  readonly text?: string;
  readonly option?: PickerOption<T>;
}

/** What a group shows, row by row, leaving out what is folded away. */
export function linesOf<T>(
  { options = [], groups = [] }: PickerGroup<T>,
  isOpen: (group: PickerGroup<T>) => boolean,
  isInner = false,
): PickerLine<T>[] {
  return [
    ...options.map((option) => ({ option })),
    ...groups.flatMap((group) => [
      ...(group.heading ? [{ group, isInner }] : []),
      ...(isOpen(group)
        ? [...(group.text ? [{ text: group.text }] : []), ...linesOf(group, isOpen, !!group.heading)]
        : []),
    ]),
  ];
}
