import { type LandRecord } from './land-record';
import { type ApplicationLine, type PaddockInApplication } from './lines';

/**
 * The lines of a record after somebody has changed them on a form, where a line that is taken back gets `active` false.
 * One that had been stored stays so, one that was only just added leaves no trace, and one that the form didn't show
 * is as it was.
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

/** Two people may each add the same paddock. It counts once, as the latest of the lines say. */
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

/** Puts what a form was told on a record: `put: putWithLines` */
export function putWithLines<T extends LandRecord>(record: T, answers: Partial<T>): void {
  const { paddocks = [], products = [] } = record;
  Object.assign(record, answers);
  if (answers.paddocks) record.paddocks = keptLines(paddocks, answers.paddocks);
  if (answers.products) record.products = keptLines(products, answers.products);
}
