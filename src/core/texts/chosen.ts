interface Named {
  readonly name?: string | null;
}

/** The name that was picked, or the description if that is "Other" or missing. */
export function nameOr<T extends string | null | undefined>(
  picked: Named | undefined,
  description: T,
): string | T {
  return picked?.name && picked.name !== 'Other' ? picked.name : description;
}

/** The same, but "Other" if there is no description. */
export function chosenText(chosen: Named | undefined, description: string | null | undefined): string {
  return nameOr(chosen, description) || chosen?.name || '';
}
