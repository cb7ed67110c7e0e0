import { sortedBy } from '@/core/lists/sorted-by';
import { PaddockInApplication } from '@/records/land/lines';
import { type PaddockSummary } from '@/records/land/paddock-summaries';
import { getPaddockName } from '@/records/land/paddocks';
import { type Paddock } from '@/records/paddock';

type Lines = readonly PaddockInApplication[];

/** A paddock as the form offers it, or shows it among the chosen ones. */
export interface PaddockChoice {
  readonly name: string;
  /** Nothing when this phone doesn't know the paddock that a record names. */
  readonly paddock?: Paddock;
  /** Given while it is chosen. */
  readonly line?: PaddockInApplication;
  readonly currentlyWithholding?: boolean;
}

export function chosenPaddocks(lines: Lines, paddocks: readonly Paddock[]): PaddockChoice[] {
  return lines
    .filter(({ active }) => active)
    .map((line) => ({ name: getPaddockName(line, paddocks) || 'Unknown paddock', line }));
}

/** All that begin with what was typed. One that was removed is there only where the record covers it already. */
export function offeredPaddocks(
  lines: Lines,
  summaries: readonly Pick<PaddockSummary, 'paddock' | 'currentlyWithholding'>[],
  typed: string,
): PaddockChoice[] {
  const isCovered = (paddock: Paddock) => lines.some((line) => isOn(paddock, line) && !!line.paddockCovered);
  return summaries
    .filter(({ paddock }) => paddock.active || isCovered(paddock))
    .filter(({ paddock: { name } }) => name && name.toLowerCase().startsWith(typed.toLowerCase()))
    .map(({ paddock, currentlyWithholding }) => ({
      name: paddock.name,
      paddock,
      line: lines.find((line) => line.active && isOn(paddock, line)),
      currentlyWithholding,
    }));
}

/** With these paddocks too, each covered as it was before, or as it usually is. */
export function withPaddocks(lines: Lines, added: readonly Paddock[]): PaddockInApplication[] {
  return added.reduce<PaddockInApplication[]>(
    (lines, paddock) => {
      const { externalGUID: paddockExternalGUID, paddockCovered } = paddock;
      const known = lines.filter((line) => isOn(paddock, line));
      if (known.some(({ active }) => active)) return lines;
      if (!known.length) return [...lines, new PaddockInApplication({ paddockExternalGUID, paddockCovered })];
      const again = { ...known[0], active: true, paddockCovered: known[0].paddockCovered || paddockCovered };
      return lines.map((line) => (line === known[0] ? again : line));
    },
    [...lines],
  );
}

/** A line that is taken back keeps its coverage, in case the paddock is chosen again. */
export function withoutPaddock(lines: Lines, paddockExternalGUID: string | null): PaddockInApplication[] {
  return lines.map((line) =>
    line.paddockExternalGUID === paddockExternalGUID ? { ...line, active: false } : line,
  );
}

/** As the paddocks are listed; those that this phone doesn't know come last. */
export function inPaddockOrder(lines: Lines, paddocks: readonly Paddock[]): PaddockInApplication[] {
  const places = new Map(paddocks.map(({ externalGUID }, place) => [externalGUID, place]));
  return sortedBy(lines, ({ paddockExternalGUID }) => [places.get(paddockExternalGUID!) ?? Infinity]);
}

function isOn(paddock: Paddock, { paddockExternalGUID }: PaddockInApplication): boolean {
  return paddockExternalGUID === paddock.externalGUID;
}
