/*
 * Runs a table of typed texts through `stripNumericString`, each row ending with the text that
 * should be left.
 */
import { InputService } from './input.service';

// With room for 3, "-1234" keeps "-12", but "01234" fits whole into 4.
it.each([
  ['1234', 3, 0, '123'],
  ['123456', undefined, 0, '123456'],
  ['01234', 4, 0, '01234'],
  ['12.5', 5, 0, '12.'],
  ['1.2.3', 5, 1, '1.2'],
  ['12.', 5, 1, '12.'],
  ['-1234', 3, 0, '-12'],
  [' 007 cows', 5, 0, '007'],
  ['cows', 3, 0, ''],
  ['', 5, 1, ''],
])('cuts the text "%s" to %s whole and %s fraction characters: "%s"', (text, whole, fraction, kept) => {
  expect(new InputService().stripNumericString(text, whole, fraction)).toBe(kept);
});
