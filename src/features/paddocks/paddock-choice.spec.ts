/*
 * Checks how paddocks are offered, chosen, taken back and replaced in a record. The paddocks are
 * made up once below and shared, with one removed paddock among them to show when such a one is
 * still offered.
 */
import { grazed, onPaddock, paddock } from '@/testing/land';

import {
  grazedInstead,
  inPaddockOrder,
  offeredPaddocks,
  offeredToGraze,
  paddockToGraze,
  withoutPaddock,
  withPaddocks,
} from './paddock-choice';

/**
 * "Nook" stands after "North" on purpose of the order tests: results follow this list, not the
 * alphabet.
 */
const east = paddock('East', { paddockCovered: 50 });
const sold = paddock('Sold', { active: false });
const paddocks = [east, paddock('North'), paddock('Nook'), sold];
const summaries = paddocks.map((paddock) => ({ paddock, currentlyWithholding: false }));
const takenBack = { active: false };

type Lines = ReturnType<typeof withPaddocks>;
/**
 * Writes lines as text, such as "not East 10, East 20", where "not" marks a line that was taken
 * back.
 */
const told = (lines: Lines) =>
  lines
    .map((line) => `${line.active ? '' : 'not '}${line.paddockExternalGUID} ${line.paddockCovered}`)
    .join(', ');

it.each([
  ['as it usually is', [], 'East 50'],
  ['as it was before it was taken back', [onPaddock('East', 80, takenBack)], 'East 80'],
  ['as it usually is after nothing of it was', [onPaddock('East', null, takenBack)], 'East 50'],
  ['once', [onPaddock('East', 10, takenBack), onPaddock('East', 20)], 'not East 10, East 20'],
])('covers a chosen paddock %s', (_, lines, expected) => {
  // Adds East twice. The second time it finds an active line and skips it, so no case ends with
  // two active ones. A coverage of `null` falls through to East's usual 50.
  const chosen = withPaddocks(lines, [east, east]);
  expect(told(chosen)).toBe(expected);
  expect(withoutPaddock(chosen, 'East').some(({ active }) => active)).toBe(false);
});

it('covers a paddock of which nobody has said how much is usual as a new one', () => {
  expect(told(withPaddocks([], [paddock('Old', { paddockCovered: null })]))).toBe('Old 95');
});

// A star marks a chosen paddock. Sold is offered with a coverage of 5 although its line was taken
// back, but not with `null`, as that leaves no part to show.
it.each([
  ['', [], 'East, North, Nook'],
  ['n', [], 'North, Nook'],
  ['orth', [], ''],
  ['', [onPaddock('Sold', 5, takenBack), onPaddock('North')], 'East, *North, Nook, Sold'],
  ['', [onPaddock('Sold', null, takenBack)], 'East, North, Nook'],
])('offers for "%s" what can be chosen, and what is covered already', (typed, lines, expected) => {
  const offered = offeredPaddocks(lines, summaries, typed);
  expect(offered.map(({ name, line }) => `${line ? '*' : ''}${name}`).join(', ')).toBe(expected);
});

// East has index 0 and Nook 2; Elsewhere isn't in the list and gets `Infinity`.
it('lists lines as their paddocks are listed, and unknown ones last', () => {
  const lines = ['Elsewhere', 'Nook', 'East'].map((name) => onPaddock(name, 1));
  expect(told(inPaddockOrder(lines, paddocks))).toBe('East 1, Nook 1, Elsewhere 1');
});

it('moves a mob from paddock to paddock, and keeps the part of the one that it comes back to', () => {
  const summaries = paddocks.map((paddock) => ({
    paddock,
    currentlyWithholding: false,
    grazingText: `On ${paddock.name}`,
  }));
  const half = grazed('1/2 of Sold', '3 Jun').paddock!;
  const offered = offeredToGraze(half, summaries, '');
  expect(offered.map(({ line, part, grazingText }) => (line ? part : grazingText))).toEqual([
    ...['On East', 'On North', 'On Nook'],
    '1/2',
  ]);
  // Taking Sold back keeps its "1/2", so choosing it again gives an equal line. Moving to East
  // starts with the whole paddock but keeps the line's `externalGUID`, so it remains the same
  // entry of the record.
  const left = { ...half, active: false };
  expect(paddockToGraze(left, paddocks)).toBeUndefined();
  expect(grazedInstead(left, sold)).toEqual(half);
  const moved = grazedInstead(left, east);
  expect(moved.externalGUID).toBe(half.externalGUID);
  expect(paddockToGraze(moved, paddocks)).toMatchObject({ name: 'East', part: 'Whole Paddock' });
});
