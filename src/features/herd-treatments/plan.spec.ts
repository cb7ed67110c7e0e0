import { areDosesPlanned, isWithholdingComplete, withoutUnusedFields } from './plan';

const withheld = (
  period?: number | null,
  type?: string,
  frequency?: string | null,
  extension?: string | null,
) => ({
  milkingWithholdingPeriod: period,
  milkingWithholdingType: type,
  milkingFrequency: frequency,
  extendWhpBy24Hrs: extension,
});

it.each<[Parameters<typeof withheld>, boolean]>([
  [[0], true],
  [[null, 'Days', 'Twice Daily', 'No'], false],
  [[4], false],
  [[4, 'Days'], true],
  [[4, 'Milkings'], false],
  [[4, 'Milkings', 'Twice Daily'], true],
])('can go on with %j: %s', (values, isComplete) => {
  expect(isWithholdingComplete(withheld(...values), false)).toBe(isComplete);
});

it('wants to know about an extension where one is offered', () => {
  expect(isWithholdingComplete(withheld(0), true)).toBe(true);
  expect(isWithholdingComplete(withheld(4, 'Days'), true)).toBe(false);
  expect(isWithholdingComplete(withheld(4, 'Days', undefined, 'No'), true)).toBe(true);
});

it.each<[Parameters<typeof withheld>, Parameters<typeof withheld>]>([
  [
    [4, 'Days', 'Twice Daily', 'Yes'],
    [4, 'Days', null, 'Yes'],
  ],
  [
    [0, 'Milkings', 'Twice Daily', 'Yes'],
    [0, 'Milkings', 'Twice Daily', null],
  ],
  [
    [null, 'Days'],
    [null, 'Days'],
  ],
])('makes of %j: %j', (entered, settled) => {
  expect(withoutUnusedFields(withheld(...entered))).toEqual(withheld(...settled));
});

it.each([
  [undefined, '24 hr', false],
  [0, '24 hr', false],
  [1, null, true],
  [2, null, false],
  [2, '24 hr', true],
])('%s doses every %s are planned: %s', (numberOfDoses, treatmentInterval, arePlanned) => {
  expect(areDosesPlanned({ numberOfDoses, treatmentInterval })).toBe(arePlanned);
});
