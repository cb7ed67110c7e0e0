/** As a person would sort names: "Mob 2" before "Mob 10". */
export function inNaturalOrder(names: readonly string[]): string[] {
  return [...names].sort(new Intl.Collator(undefined, { numeric: true }).compare);
}
