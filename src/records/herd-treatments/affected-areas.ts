/** The quarters of an udder, in the order in which they are stored, and their short names. */
export const areas: ReadonlyMap<string, string> = new Map([
  ['Left Front', 'LF'],
  ['Left Back', 'LB'],
  ['Right Front', 'RF'],
  ['Right Back', 'RB'],
]);

/** "LF, RB" */
export function areasText(affected: readonly string[]): string {
  return affected.map((area) => areas.get(area)).join(', ');
}
