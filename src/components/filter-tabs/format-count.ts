/** The number on a badge: nothing for none, and no more than two digits. */
export function formatCount(count: number | undefined): string {
  if (!count) return '';
  return count > 99 ? '99+' : String(count);
}
