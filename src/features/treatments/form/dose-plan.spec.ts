/*
 * Checks the wording of a dose plan together with its completeness, since a plan can read well and
 * still lack something.
 */
import { doseSummary, isDosePlanComplete } from './dose-plan';

/**
 * Lets a row list its values in order and leave out the last ones, which are then `undefined`.
 */
const plan = (
  amountPerDose?: number | null,
  treatmentAmountType?: string,
  numberOfDoses?: number,
  treatmentInterval?: string,
) => ({ amountPerDose, treatmentAmountType, numberOfDoses, treatmentInterval });

// A dose of 0 is still written out but isn't complete, whereas `null` and `undefined` drop out of
// the text. With 0 doses there is no text at all.
it.each<[Parameters<typeof plan>, string, boolean]>([
  [[20, 'ml', 1], '1 Dose of 20 ml', true],
  [[1, 'Tube(s)', 1], '1 Dose of 1 tube', true],
  [[2, 'Tube(s)', 3, '12 hr'], '2 tubes every 12 Hours for 3 Doses', true],
  [[5, 'tab', 2, '24 hr'], '5 tabs every 24 Hours for 2 Doses', true],
  [[5, 'ml', 2], '5 ml for 2 Doses', false],
  [[0, 'ml', 1], '1 Dose of 0 ml', false],
  [[5, '', 1], '1 Dose of 5 units', false],
  [[null, 'ml', 1], '1 Dose', false],
  [[undefined, 'Tube(s)', 3, '12 hr'], '3 Doses every 12 Hours', false],
  [[null, 'ml', 3], '3 Doses', false],
  [[5, 'ml', 0, '24 hr'], '', false],
])('reads %j as "%s", complete: %s', (values, text, isComplete) => {
  expect(doseSummary(plan(...values))).toBe(text);
  expect(isDosePlanComplete(plan(...values))).toBe(isComplete);
});
