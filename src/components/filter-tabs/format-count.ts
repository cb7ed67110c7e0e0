/** The number on a badge: `""` for 0, and no more than two digits. */
export function formatCount(count: number | undefined): string {
  if (!count) return '';
  return count > 99 ? '99+' : String(count);
}
