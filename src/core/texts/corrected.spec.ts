/*
 * Checks which changes count as a corrected spelling: one letter replaced, added or left out, but
 * not a digit.
 */
import { isCorrected } from './corrected';

it.each([
  [true, 'Calcium', 'calcium '],
  [true, 'Calcim', 'Calcium'],
  [true, 'Calciium', 'Calcium'],
  [true, 'Kalcium', 'Calcium'],
  [false, 'Calcium', 'Cal'],
  [false, 'Calcium', 'Penicillin'],
  [false, 'Vitamin B1', 'Vitamin B2'],
  [false, 'Vitamin B1', 'Vitamin B12'],
])('%s: "%s" means the same as "%s"', (isSame, before, after) => {
  // The order of the two texts must not matter.
  expect([isCorrected(before, after), isCorrected(after, before)]).toEqual([isSame, isSame]);
});
