/** One entry to pick. `picked` is the value that the page gets. */
export interface PickerOption<T = string> {
  readonly name: string;
  readonly detail?: string;
  readonly picked: T;
  readonly isChosen?: boolean;
}

/** Makes entries of names, and marks the chosen one. */
export function entries(names: readonly string[], chosen?: string): PickerOption[] {
  return names.map((name) => ({ name, picked: name, isChosen: name === chosen }));
}

/** A part of a picker's list. It may contain further groups. */
export interface PickerGroup<T = string> {
  readonly heading?: string;
  /**
   * Whether a group inside another is open at first. A tap on its heading folds it; without a heading, it stays open.
   */
  readonly isOpen?: boolean;
  readonly count?: number;
  /** Shown above the entries, or in place of them. */
  readonly text?: string;
  readonly options?: readonly PickerOption<T>[];
  readonly groups?: readonly PickerGroup<T>[];
}

/** One row: the heading of a group, a text or an entry. */
export interface PickerLine<T> {
  readonly group?: PickerGroup<T>;
  /** The group is inside another one with a heading. */
  readonly isInner?: boolean;
  readonly text?: string;
  readonly option?: PickerOption<T>;
}

/** The visible rows of a group. */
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
