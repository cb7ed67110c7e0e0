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
