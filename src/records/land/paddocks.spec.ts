import { onPaddock, paddock } from '@/testing/land';

import { PaddockInFeedApplication } from './lines';
import {
  comparePaddockNames,
  firstNames,
  formatAreaFed,
  formatPaddockLabel,
  getPaddockName,
  getTotalArea,
  getTotalCoverage,
} from './paddocks';

const takenBack = { active: false };
const paddocks = [
  paddock('Paddock 10', { blockArea: 4 }),
  paddock('North', { blockArea: 10 }),
  paddock('paddock 2'),
  paddock('Bridge', { blockArea: 2, active: false }),
].sort(comparePaddockNames);

it('lists paddocks by their numbers, and names that differ in case beside each other', () => {
  const names = ['Paddock 3', 'B2', 'paddock 10', 'Paddock 1', 'b2', 'paddock 3', 'Rūnanga', 'Runanga 2'];
  expect(
    names
      .map((name) => paddock(name))
      .sort(comparePaddockNames)
      .map(({ name }) => name),
  ).toEqual([...['b2', 'B2', 'Paddock 1', 'paddock 3', 'Paddock 3', 'paddock 10', 'Rūnanga', 'Runanga 2']]);
});

it.each([
  [
    'in the order of the paddocks',
    [onPaddock('Paddock 10'), onPaddock('paddock 2')],
    'paddock 2 - Paddock 10',
  ],
  ['though it was removed since', [onPaddock('North'), onPaddock('Bridge')], 'Bridge - North'],
  ['but not what was taken back', [onPaddock('North'), onPaddock('Bridge', 5, takenBack)], 'North'],
  ['that was taken back and chosen again', [onPaddock('North', 5, takenBack), onPaddock('North')], 'North'],
  ['but not what this phone doesn’t know', [onPaddock('Elsewhere'), onPaddock('North')], 'North'],
  ['unless there is none', [onPaddock('North', 5, takenBack)], ''],
])('names a record’s paddocks %s', (_, lines, label) => {
  expect(formatPaddockLabel(lines, paddocks)).toBe(label);
});

it('names as many paddocks as a row has room for', () => {
  expect(firstNames([...'ABCDE'], ' - ')).toBe('A - B - C - D - E');
  expect(firstNames([...'ABCDEFG'], ' - ')).toBe('A - B - C - D - E + 2 more');
});

it('finds no name where there is nothing to look for, or nowhere', () => {
  expect([getPaddockName(null, paddocks), getPaddockName(onPaddock('North'), [])]).toEqual(['', '']);
});

it.each([
  ['half of one and all of the other', [onPaddock('North', 50), onPaddock('Paddock 10')], 14, 9],
  [
    'two, though nobody has said how much of one',
    [onPaddock('North', null), onPaddock('Paddock 10')],
    14,
    13.5,
  ],
  ['none', [], 0, 0],
  ['one without a size', [onPaddock('North'), onPaddock('paddock 2')], 0, 0],
  ['one that this phone doesn’t know', [onPaddock('North'), onPaddock('Elsewhere')], 0, 0],
  ['one and not another', [onPaddock('North'), onPaddock('Bridge', null, takenBack)], 10, 10],
])('adds up the hectares of %s', (_, lines, area, coverage) => {
  expect([getTotalArea(lines, paddocks), getTotalCoverage(lines, paddocks)]).toEqual([area, coverage]);
});

it.each([
  ['Fractions', '1', ''],
  ['Fractions', '1/2', '1/2'],
  ['Percentage', '40', '40%'],
  ['Square Metres', '250', '250 m2'],
  [null, null, ''],
])('tells how much was grazed: %s, %s', (areaType, areaGrazed, text) => {
  expect(String(formatAreaFed(new PaddockInFeedApplication({ areaType, areaGrazed })))).toBe(text);
});
