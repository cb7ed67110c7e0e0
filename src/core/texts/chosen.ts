interface Named {
  readonly name?: string | null;
}

/** What was picked from a list, or the description that stands for "Other". */
export function nameOr<T extends string | null | undefined>(
  picked: Named | undefined,
  description: T,
): string | T {
  return picked?.name && picked.name !== 'Other' ? picked.name : description;
}

/** "Other" stands only where nothing was written about it. */
export function chosenText(chosen: Named | undefined, description: string | null | undefined): string {
  return nameOr(chosen, description) || chosen?.name || '';
}
