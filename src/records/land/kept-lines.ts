import { type LandRecord } from './land-record';
import { type ApplicationLine } from './lines';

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
    ...stored.filter(({ externalGUID }) => !shown.has(externalGUID)),
  ];
}

/** Puts what a form was told on a record: `put: putWithLines` */
export function putWithLines<T extends LandRecord>(record: T, answers: Partial<T>): void {
  const { paddocks = [], products = [] } = record;
  Object.assign(record, answers);
  if (answers.paddocks) record.paddocks = keptLines(paddocks, answers.paddocks);
  if (answers.products) record.products = keptLines(products, answers.products);
}
