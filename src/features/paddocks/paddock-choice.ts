import { sortedBy } from '@/core/lists/sorted-by';
import { type Message } from '@/core/texts/markup';
import { PaddockInApplication, PaddockInFeedApplication } from '@/records/land/lines';
import { type PaddockSummary } from '@/features/land/paddock-summaries';
import { formatAreaFed, formatCoverage, getPaddockName } from '@/records/land/paddocks';
import { type Paddock, usualCoverage } from '@/records/paddock';

type Lines = readonly PaddockInApplication[];

/** A paddock that a form offers or that was chosen. */
export interface PaddockChoice<Line> {
  readonly name: string;
  /** `undefined` if the record's paddock isn't stored on this phone. */
  readonly paddock?: Paddock;
  /** Only if it is chosen. */
  readonly line?: Line;
  /** "95% Coverage", "1/2" */
  readonly part?: Message;
  readonly grazingText?: Message;
  readonly currentlyWithholding?: boolean;
}

export function chosenPaddocks(
  lines: Lines,
  paddocks: readonly Paddock[],
): PaddockChoice<PaddockInApplication>[] {
  return lines
    .filter(({ active }) => active)
    .map((line) => ({ name: nameOf(line, paddocks), line, part: coverage(line) }));
}

type Summary = Pick<PaddockSummary, 'paddock' | 'currentlyWithholding'>;

export function offeredPaddocks(
  lines: Lines,
  summaries: readonly Summary[],
  typed: string,
): PaddockChoice<PaddockInApplication>[] {
  return offered(lines, summaries, typed, coverage);
}

export function paddockToGraze(
  line: PaddockInFeedApplication | null | undefined,
  paddocks: readonly Paddock[],
): PaddockChoice<PaddockInFeedApplication> | undefined {
  return line?.active ? { name: nameOf(line, paddocks), line, part: areaGrazed(line) } : undefined;
}

/** With the mob that was there last. */
export function offeredToGraze(
  line: PaddockInFeedApplication | null | undefined,
  summaries: readonly (Summary & Pick<PaddockSummary, 'grazingText'>)[],
  typed: string,
): PaddockChoice<PaddockInFeedApplication>[] {
  const texts = new Map(summaries.map(({ paddock, grazingText }) => [paddock, grazingText]));
  return offered(line ? [line] : [], summaries, typed, areaGrazed).map((choice) => ({
    ...choice,
    grazingText: texts.get(choice.paddock!),
  }));
}

/** Paddocks whose name begins with `typed`. Removed ones are only offered if the record already has them. */
function offered<Line extends PaddockInApplication | PaddockInFeedApplication>(
  lines: readonly Line[],
  summaries: readonly Summary[],
  typed: string,
  partOf: (line: Line) => Message,
): PaddockChoice<Line>[] {
  const isRecorded = (paddock: Paddock) => lines.some((line) => isOn(paddock, line) && partOf(line));
  return summaries
    .filter(({ paddock }) => paddock.active || isRecorded(paddock))
    .filter(({ paddock: { name } }) => name && name.toLowerCase().startsWith(typed.toLowerCase()))
    .map(({ paddock, currentlyWithholding }) => {
      const line = lines.find((line) => line.active && isOn(paddock, line));
      return { name: paddock.name, paddock, line, part: line && partOf(line), currentlyWithholding };
    });
}

function coverage(line: PaddockInApplication): string {
  const covered = formatCoverage(line);
  return covered && `${covered} Coverage`;
}

function areaGrazed(line: PaddockInFeedApplication): Message {
  return line.areaGrazed ? formatAreaFed(line) || 'Whole Paddock' : '';
}

/** Replaces the record's paddock by the whole of another one. If the old one is chosen again, it keeps its part. */
export function grazedInstead(
  line: PaddockInFeedApplication | null | undefined,
  { externalGUID: paddockExternalGUID }: Paddock,
): PaddockInFeedApplication {
  if (line?.areaGrazed && line.paddockExternalGUID === paddockExternalGUID) return { ...line, active: true };
  const whole = new PaddockInFeedApplication({ paddockExternalGUID });
  return { ...whole, externalGUID: line?.externalGUID ?? whole.externalGUID };
}

/** Adds paddocks, each with its earlier coverage in this record or its usual one. */
export function withPaddocks(lines: Lines, added: readonly Paddock[]): PaddockInApplication[] {
  const all = [...lines];
  for (const paddock of added) {
    const existing = all.filter((line) => isOn(paddock, line));
    if (existing.some(({ active }) => active)) continue;
    const [line = new PaddockInApplication({ paddockExternalGUID: paddock.externalGUID })] = existing;
    const paddockCovered = line.paddockCovered || paddock.paddockCovered || usualCoverage;
    all.splice(existing.length ? all.indexOf(line) : all.length, 1, {
      ...line,
      active: true,
      paddockCovered,
    });
  }
  return all;
}

/** The line keeps its coverage, in case the paddock is chosen again. */
export function withoutPaddock(lines: Lines, paddockExternalGUID: string | null): PaddockInApplication[] {
  return lines.map((line) =>
    line.paddockExternalGUID === paddockExternalGUID ? { ...line, active: false } : line,
  );
}

/** Sorted like the list of paddocks. Paddocks that aren't stored on this phone come last. */
export function inPaddockOrder(lines: Lines, paddocks: readonly Paddock[]): PaddockInApplication[] {
  const order = new Map(paddocks.map(({ externalGUID }, index) => [externalGUID, index]));
  return sortedBy(lines, ({ paddockExternalGUID }) => [order.get(paddockExternalGUID!) ?? Infinity]);
}

function isOn(
  paddock: Paddock,
  { paddockExternalGUID }: PaddockInApplication | PaddockInFeedApplication,
): boolean {
  return paddockExternalGUID === paddock.externalGUID;
}

function nameOf(line: PaddockInApplication | PaddockInFeedApplication, paddocks: readonly Paddock[]): string {
  return getPaddockName(line, paddocks) || 'Unknown paddock';
}
