/**
 * 1 when the first version is newer, -1 when it is older, 0 when both are the same. A part that is missing or does
 * not start with a digit counts as 0: 1.52 is 1.52.0.
 */
export function compareVersions(version: string, other: string): 1 | 0 | -1 {
  const numbers = (text: string) => text.split('.').map((part) => Number.parseInt(part, 10) || 0);
  const [parts, otherParts] = [numbers(version), numbers(other)];
  for (let index = 0; index < Math.max(parts.length, otherParts.length); index++) {
    const difference = (parts[index] ?? 0) - (otherParts[index] ?? 0);
    if (difference) return difference > 0 ? 1 : -1;
  }
  return 0;
}
