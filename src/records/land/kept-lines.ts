import { type LandRecord } from './land-record';
import { type ApplicationLine, type PaddockInApplication } from './lines';

/**
 * Merges the lines of a form with the stored ones. A stored line that was removed on the form stays, with `active`
 * false; a new one that was removed is dropped. Stored lines that the form didn't show stay as they are.
 */
export function keptLines<Line extends ApplicationLine>(
  stored: readonly Line[],
  onForm: readonly Line[],
): Line[] {
  const [before, shown] = [stored, onForm].map(
    (lines) => new Set(lines.map(({ externalGUID }) => externalGUID)),
  );
  return [
    ...onForm.filter(({ active, externalGUID }) => active || before.has(externalGUID)),
    ...countedOnce(
      stored.filter(({ externalGUID }) => !shown.has(externalGUID)),
      onForm,
    ),
  ];
}

/**
 * If another line names the same paddock as one of `latest`, sets its `active` to false: two people may each have added
 * the paddock.
 */
export function countedOnce<Line extends ApplicationLine>(
  lines: readonly Line[],
  latest: readonly Line[],
): Line[] {
  const paddockOf = (line: ApplicationLine) => (line as Partial<PaddockInApplication>).paddockExternalGUID;
  const own = new Set(latest.map(({ externalGUID }) => externalGUID));
  const paddocks = new Set(latest.flatMap((line) => (line.active && paddockOf(line)) || []));
  const isTwice = (line: Line) => !own.has(line.externalGUID) && paddocks.has(paddockOf(line)!);
  return lines.map((line) => (isTwice(line) ? { ...line, active: false } : line));
}

/** Applies a form's values to a record and merges their lines: `apply: putWithLines` */
export function putWithLines<T extends LandRecord>(record: T, answers: Partial<T>): void {
  const { paddocks = [], products = [] } = record;
  Object.assign(record, answers);
  if (answers.paddocks) record.paddocks = keptLines(paddocks, answers.paddocks);
  if (answers.products) record.products = keptLines(products, answers.products);
}
