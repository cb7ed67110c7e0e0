/*
 * Checks at their limits the rules for saving a paddock and for the area that was grazed. Each
 * paddock case changes one field of a paddock that could be saved.
 */
import { type Paddock } from '@/records/paddock';
import { paddock } from '@/testing/land';

import { inType, isAreaComplete } from './areas';
import { isPaddockComplete } from './paddock-entry';

// A name of blanks is empty once trimmed. A missing size counts as 0 and passes, while a missing
// coverage doesn't.
it.each<[string, Partial<Paddock>, boolean]>([
  ['with a name', {}, true],
  ['without a name', { name: ' ' }, false],
  ['without a size', { blockArea: null }, true],
  ['of 100 hectares', { blockArea: 100 }, true],
  ['larger than a paddock can be', { blockArea: 100.01 }, false],
  ['without a coverage', { paddockCovered: null }, false],
  ['that nothing covers', { paddockCovered: 0 }, false],
  ['covered more than wholly', { paddockCovered: 101 }, false],
])('can save a paddock %s: %o', (_, but, canSave) => {
  expect(isPaddockComplete({ ...paddock('North'), ...but })).toBe(canSave);
});

it.each([
  ['Fractions', '1', true],
  ['Fractions', null, false],
  ['Percentage', '100', true],
  ['Percentage', '101', false],
  ['Percentage', '0', false],
  ['Square Metres', '999999', true],
  ['Square Metres', '', false],
  [null, null, false],
])('takes as the area that was grazed %s %s: %s', (areaType, areaGrazed, isComplete) => {
  expect(isAreaComplete({ areaType, areaGrazed })).toBe(isComplete);
});

// Choosing the same type again keeps "50". Another type drops it, as 50 percent isn't 50 square
// metres, and only fractions start with an answer that is complete.
it('begins another type of area afresh', () => {
  const half = { areaType: 'Percentage', areaGrazed: '50' };
  expect(inType(half, 'Percentage')).toEqual(half);
  expect(inType(half, 'Fractions')).toEqual({ areaType: 'Fractions', areaGrazed: '1' });
  expect(isAreaComplete(inType(half, 'Square Metres'))).toBe(false);
});
