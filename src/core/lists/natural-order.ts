/** Created when it is first needed: that takes the browser long. */
function order(options?: Intl.CollatorOptions) {
  let compare: Intl.Collator['compare'] | undefined;
  return (one: string, other: string): number => {
    compare ??= new Intl.Collator(undefined, options).compare;
    return compare(one, other);
  };
}

/** As a person would sort them: "Mob 2" before "mob 10". Returns 0 only for identical names. */
export const compareNaturally = order({ numeric: true });

/** As in a dictionary, digit by digit: "Mix 10" before "Mix 9". */
export const compareByLetter = order();

export function inNaturalOrder(names: readonly string[]): string[] {
  return [...names].sort(compareNaturally);
}
