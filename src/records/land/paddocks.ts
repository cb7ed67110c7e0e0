import { compareNaturally } from '@/core/lists/natural-order';
import { markup, type Message } from '@/core/texts/markup';

import { type Paddock, usualCoverage } from '../paddock';
import { findNamed } from './find-named';
import { type AreaGrazed, type PaddockInApplication } from './lines';

export interface OfPaddock {
  paddockExternalGUID?: string | null;
}

/** The order in which paddocks are listed, and named in labels: `paddocks.sort(comparePaddockNames)` */
export function comparePaddockNames(one: Paddock, other: Paddock): number {
  return compareNaturally(one.name, other.name);
}

export function getPaddock(
  line: OfPaddock | null | undefined,
  paddocks: readonly Paddock[],
): Paddock | undefined {
  return findNamed(line?.paddockExternalGUID, paddocks);
}

export function getPaddockName(line: OfPaddock | null | undefined, paddocks: readonly Paddock[]): string {
  return getPaddock(line, paddocks)?.name ?? '';
}

/** One line for each paddock, in the order of the paddocks. */
export function sortPaddocksInApplication<Line extends OfPaddock>(
  lines: readonly Line[],
  paddocks: readonly Paddock[],
): Line[] {
  return paddocks.flatMap(
    ({ externalGUID }) => lines.find(({ paddockExternalGUID }) => paddockExternalGUID === externalGUID) ?? [],
  );
}

/** Shortened for one row: "Paddock 1, … Paddock 5 + 35 more". The record's page names all. */
export function firstNames(names: readonly string[], between: string): string {
  const most = 5;
  const first = names.slice(0, most).join(between);
  return names.length > most ? `${first} + ${names.length - most} more` : first;
}

/** "North - Paddock 2 - Paddock 10" */
export function formatPaddockLabel(
  lines: readonly PaddockInApplication[],
  paddocks: readonly Paddock[],
): string {
  const active = lines.filter((line) => line.active);
  return firstNames(getPaddockNames(sortPaddocksInApplication(active, paddocks), paddocks), ' - ');
}

/** For a sentence: "paddock 1" where a name has no letters. Names stay as they are. */
export function paddockInWords(name: string): string {
  return /^\P{L}+$/u.test(name) ? `paddock ${name}` : name;
}

/** In the order of the record, without removed paddocks. */
export function getPaddockNames(
  lines: readonly PaddockInApplication[],
  paddocks: readonly Paddock[],
): string[] {
  return lines.flatMap((line) => (line.active && getPaddockName(line, paddocks)) || []);
}

/** In hectares; 0 if the size of any of the paddocks isn't known. */
export function getTotalArea(lines: readonly PaddockInApplication[], paddocks: readonly Paddock[]): number {
  return total(lines, paddocks, (hectares) => hectares);
}

/** The covered part in hectares; 0 if it isn't known. */
export function getTotalCoverage(
  lines: readonly PaddockInApplication[],
  paddocks: readonly Paddock[],
): number {
  return total(
    lines,
    paddocks,
    (hectares, { paddockCovered }) => (hectares / 100) * (paddockCovered || usualCoverage),
  );
}

function total(
  lines: readonly PaddockInApplication[],
  paddocks: readonly Paddock[],
  part: (hectares: number, line: PaddockInApplication) => number,
): number {
  let sum = 0;
  for (const line of lines.filter(({ active }) => active)) {
    const hectares = getPaddock(line, paddocks)?.blockArea;
    if (!hectares) return 0;
    sum += part(hectares, line);
  }
  return sum;
}

/**
 * The paddocks that need a size so that the area of these lines can be calculated. `undefined` if a size can't be entered
 * any more, since its paddock was removed.
 */
export function paddocksToMeasure(
  lines: readonly PaddockInApplication[],
  paddocks: readonly Paddock[],
): Paddock[] | undefined {
  const named = lines.filter(({ active }) => active).map((line) => getPaddock(line, paddocks));
  const unmeasured = named.filter((paddock) => !paddock?.blockArea);
  const areListed = unmeasured.every((paddock): paddock is Paddock => !!paddock?.active);
  return areListed && unmeasured.length ? unmeasured : undefined;
}

/** "80%"; `''` if it isn't known. */
export function formatCoverage({ paddockCovered }: PaddockInApplication): string {
  return paddockCovered ? `${paddockCovered}%` : '';
}

/** "1/2", "40%" or "250 m²"; `''` for the whole paddock. */
export function formatAreaFed({ areaType, areaGrazed }: AreaGrazed): Message {
  if (!areaGrazed) return '';
  switch (areaType) {
    case 'Fractions':
      return areaGrazed === '1' ? '' : areaGrazed;
    case 'Percentage':
      return `${areaGrazed}%`;
    case 'Square Metres':
      return markup`${areaGrazed} m<sup>2</sup>`;
    default:
      return '';
  }
}
