interface Named {
  readonly name?: string | null;
}

/** The name that was picked, or the description if that is "Other" or missing. */
export function nameOr(
  picked: Named | undefined,
  description: string | null | undefined,
): string | undefined {
  return picked?.name && picked.name !== 'Other' ? picked.name : description?.trim();
}

/** The same, but "Other" if there is no description. */
export function chosenText(chosen: Named | undefined, description: string | null | undefined): string {
  return nameOr(chosen, description) || chosen?.name || '';
}
