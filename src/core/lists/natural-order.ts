let inOrder: Intl.Collator['compare'] | undefined;

/** As a person would sort names: "Mob 2" before "mob 10". Only the very same name is equal. */
export function compareNaturally(one: string, other: string): number {
  inOrder ??= new Intl.Collator(undefined, { numeric: true }).compare;
  return inOrder(one, other);
}

export function inNaturalOrder(names: readonly string[]): string[] {
  return [...names].sort(compareNaturally);
}
