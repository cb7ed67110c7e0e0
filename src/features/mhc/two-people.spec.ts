/*
 * Checks how the answers of two people to the same month are merged, without any server: save
 * stands for a person at a phone, sent for the server's copy, and meet for both phones sending in
 * turn. Changes are small functions from check to check, so that the tests can combine them
 * freely. The first tests pin down single rules with fixed times. The last block tries each pair
 * of changes and compares the merge with answersOfBoth, a second and simpler statement of the same
 * rules.
 */
import config from '@/assets/data/mhc-checks.config.json';
import { type Day } from '@/core/dates/time';
import { merge, noteAnswers, noteSent } from '@/records/merge/merging';
import { type MhcChecksConfig } from '@/records/mhc-checks-config';
import {
  type ExtendedMilkCoolingCheck,
  type MhcCheck,
  type MhcCheckType,
  mhcMonthKind,
  type MhcMonthData,
} from '@/records/mhc-month-data';
import { withStatus } from '@/records/mhc-status';
import { farmTime } from '@/testing/farm-time';

import { mergedCheck, withCheck } from './answers';
import {
  type Milking,
  withAnotherVat,
  withDuration,
  withMilking,
  withoutLastVat,
} from './extended-milk-cooling';
import { newMonth, wholeMonth } from './months';

/**
 * Gets a clone from save, so it may return a changed object or the one it was given.
 */
type Change = (check: MhcCheck) => MhcCheck;

const { mergeRules } = mhcMonthKind;
const checksConfig = config as MhcChecksConfig;
const cooling = 'EXTENDED_MILK_COOLING';
const [start, end] = [farmTime('2026-10-03 05:00'), farmTime('2026-10-03 07:30')];
/**
 * The four values that make a milking complete while the duration is the one chosen from the
 * start.
 */
const done = { startTime: start, endTime: end, lastCupsOffTemp: '9', lastReadingTemp: '5' };

/**
 * The status is worked out again after the given fields are laid over the check, so answer({})
 * changes no reading but still yields a check that can be saved.
 */
const answer = (given: object) => (check: MhcCheck) => withStatus({ ...check, ...given } as MhcCheck);
/**
 * Applies the changes from left to right, each to the result of the one before; a vat has to be
 * added before its milking is entered.
 */
const inTurn =
  (...changes: Change[]): Change =>
  (check) =>
    changes.reduce((changed, change) => change(changed), check);

/**
 * Only a cast: nothing checks at run time that the check is one of cooling, so these changes
 * belong with that type alone.
 */
const ofCooling = (change: (check: ExtendedMilkCoolingCheck) => ExtendedMilkCoolingCheck) => change as Change;
/**
 * A vat number beyond the last one means the last one, so milk(Infinity, …) enters a reading in
 * vat 2 of two, and in vat 1 if there is just one.
 */
const milk = (vat: number, milking: Milking, given: object = done) =>
  ofCooling((check) => withMilking(check, Math.min(vat, check.vats.length), milking, given));
const anotherVat = ofCooling(withAnotherVat);
/**
 * A check keeps at least one vat, so this changes nothing where there is only one.
 */
const oneVatLess = ofCooling((check) => (check.vats.length > 1 ? withoutLastVat(check) : check));
const longer = ofCooling((check) => withDuration(check, '>4hr'));

const find = ({ content }: MhcMonthData, wanted: MhcCheckType) =>
  content.checks.find(({ type }) => type === wanted)!;
/**
 * Shared by all tests as their starting point, which is why save works on clones.
 */
const blank = wholeMonth(checksConfig, newMonth(checksConfig, farmTime<Day>('2026-10-01'), 100));

/** What a person makes of the check that is shown to them. */
function save(month: MhcMonthData, type: MhcCheckType, change: Change, time: string): MhcMonthData {
  // The time is set after the change and so replaces whatever date the check had: '04 09:00'
  // becomes 2026-10-04 09:00. Merging goes by these dates, so they decide who was later, not the
  // order of the calls in a test.
  const check = {
    ...change(structuredClone(find(month, type))),
    lastUpdatedDate: farmTime(`2026-10-${time}`),
  };
  const record = { ...structuredClone(withCheck(month, check)), updatedLocally: true };
  // Needs the month as it was before the change, to tell what was really answered from what was
  // merely there.
  return noteAnswers(record, month, mergeRules) as MhcMonthData;
}

/** As the server has it. */
function sent({ ...record }: MhcMonthData, lastChanged = 1000): MhcMonthData {
  // The parameter is already a shallow copy, so these deletions leave the caller's month as it is.
  // Both fields belong to the phone, and a server copy that had them would look like a month with
  // unsent answers.
  delete record.entered;
  delete record.updatedLocally;
  return structuredClone({ ...record, lastChanged });
}

/** Two phones send what was entered there, one after the other. Returns what both and the server have then. */
function meet(first: MhcMonthData, second: MhcMonthData): MhcMonthData {
  // The server's version goes first and the phone's own second. Here the second phone downloads
  // what the first has sent, before it sends its own.
  const merged = merge(sent(first), second, mergeRules) as MhcMonthData;
  // The first phone has nothing left to send, but remembers what it sent.
  const known = noteSent({ ...first, updatedLocally: undefined, lastChanged: 1000 }, sent(first), mergeRules);
  // The merged month comes back to the first phone with a later lastChanged, 2000 after 1000, and
  // has to win there without becoming a new local change.
  const left = merge(sent(merged, 2000), known, mergeRules) as MhcMonthData;
  // Otherwise two phones could go on sending the same month to each other.
  expect(left.updatedLocally, 'sends the month again').toBeUndefined();
  return left;
}

/**
 * Both milkings are done, so the check is complete; twoVats builds on this and is complete as
 * well.
 */
const oneVat = inTurn(milk(1, 'milking1'), milk(1, 'milking2'));
const twoVats = inTurn(oneVat, anotherVat, milk(2, 'milking1'), milk(2, 'milking2'));
const failed = (reason: string) => answer({ status: 'COMPLETE_WITH_ISSUES', reason });
/**
 * Sets all three readings at once. An empty one counts as taken away only if it was filled before.
 */
const washed = (washStartTemp: string, washEndTemp: string, recycleWashTime: string) =>
  answer({ washStartTemp, washEndTemp, recycleWashTime });
const vat = (vatNumber: number, milking1: object, milking2: object) => ({ vatNumber, milking1, milking2 });

// Each row gives the state both have seen, then two changes with their times, then what must be
// left. The two washes show the role of time: 11:50 and 12:10 are one wash and are put together,
// while 09:00 and 15:00 are two, and the later replaces the earlier.
it.each<[string, MhcCheckType, before: Change, one: [string, Change], other: [string, Change], left: object]>(
  [
    [
      'a fault holds against a pass',
      'LINERS',
      failed('Worn'),
      ['04 09:00', failed('Worn, and one is split')],
      ['04 10:00', answer({ status: 'COMPLETE' })],
      { status: 'COMPLETE_WITH_ISSUES', reason: 'Worn, and one is split' },
    ],
    [
      'a wash goes on across noon',
      'VAT_WASH',
      answer({}),
      ['04 11:50', washed('84', '', '')],
      ['04 12:10', washed('', '58', '5')],
      { washStartTemp: '84', washEndTemp: '58', recycleWashTime: '5', status: 'COMPLETE' },
    ],
    [
      'the later one of two washes holds',
      'VAT_WASH',
      answer({}),
      ['04 09:00', washed('84', '', '')],
      ['04 15:00', washed('', '58', '')],
      { washStartTemp: '', washEndTemp: '58', status: 'INCOMPLETE' },
    ],
    [
      'a check is incomplete that another vat was added to',
      cooling,
      milk(1, 'milking1'),
      ['04 09:00', milk(1, 'milking2')],
      ['04 10:00', inTurn(anotherVat, milk(2, 'milking1'))],
      { status: 'INCOMPLETE', vats: [vat(1, done, done), vat(2, done, { status: 'INCOMPLETE' })] },
    ],
    [
      'a reading is gone that was taken for another duration',
      cooling,
      milk(1, 'milking1', { ...done, lastReadingTemp: '' }),
      ['04 09:00', longer],
      ['04 10:00', milk(1, 'milking1', { lastReadingTemp: '5' })],
      { milkingTime: '>4hr', vats: [{ milking1: { lastReadingTemp: '', status: 'INCOMPLETE' } }] },
    ],
    [
      'a removed vat is gone',
      cooling,
      twoVats,
      ['04 09:00', milk(1, 'milking1', { lastCupsOffTemp: '8' })],
      ['04 10:00', oneVatLess],
      { status: 'COMPLETE', vats: [vat(1, { ...done, lastCupsOffTemp: '8' }, done)] },
    ],
    [
      'a removed vat is back with all its readings once somebody has entered another',
      cooling,
      twoVats,
      ['04 09:00', milk(2, 'milking1', { lastCupsOffTemp: '8' })],
      ['04 10:00', oneVatLess],
      { status: 'COMPLETE', vats: [{}, vat(2, { ...done, lastCupsOffTemp: '8' }, done)] },
    ],
  ],
)('%s', (_what, type, before, [oneTime, one], [otherTime, other], left) => {
  // Both start from the same sent month, so each version differs from it only by that person's
  // change.
  const month = sent(save(blank, type, before, '03 08:00'));
  const versions = [save(month, type, one, oneTime), save(month, type, other, otherTime)];
  // Who sends first must not matter, only when something was entered. As toMatchObject compares
  // the length of arrays, a row with one vat also proves that the second is gone.
  for (const [first, second] of [versions, versions.toReversed()])
    expect(find(meet(first, second), type)).toMatchObject(left);
});

// Her month was saved last, at 11:00, but her wash reading is from 09:00 and his from 10:00, so 81
// holds. A merge that went by the date of the whole month would wrongly keep 80.
it('takes the later reading, whatever else was answered since', () => {
  const start = (washStartTemp: string) => answer({ washStartTemp });
  const early = save(blank, 'VAT_WASH', start('80'), '04 09:00');
  const hers = save(early, 'CLAWS', failed('Worn'), '04 11:00');
  const his = save(blank, 'VAT_WASH', start('81'), '04 10:00');
  for (const left of [meet(hers, his), meet(his, hers)])
    expect(find(left, 'VAT_WASH')).toMatchObject({ washStartTemp: '81' });
});

// His month never had her LINERS answer and replaces hers on the server. Her phone still knows
// what it sent and puts the answer back next to his two.
it('brings back a check that somebody has replaced without knowing of it, however often they have saved since', () => {
  const pass = answer({ status: 'COMPLETE' });
  const hers = save(blank, 'LINERS', pass, '04 09:00');
  const known = noteSent({ ...hers, updatedLocally: undefined, lastChanged: 1000 }, sent(hers), mergeRules);
  const his = save(save(blank, 'CLAWS', pass, '04 09:00'), 'FILTER', pass, '04 09:05');
  const merged = merge(sent(his, 300_000), known, mergeRules) as MhcMonthData;
  for (const type of ['LINERS', 'CLAWS', 'FILTER'] as const)
    expect(find(merged, type)).toMatchObject({ status: 'COMPLETE' });

  // Now the change is made by somebody who has seen her answer. The same known month is merged
  // again, and this time INCOMPLETE has to stand, or nobody could correct an answer once it was
  // sent.
  const corrected = save(merged, 'LINERS', answer({ status: 'INCOMPLETE' }), '04 09:10');
  const left = merge(sent(corrected, 600_000), known, mergeRules) as MhcMonthData;
  expect(find(left, 'LINERS')).toMatchObject({ status: 'INCOMPLETE' });
});

// He repeats at 11:00 the pass that the month already has from 09:00. That is later than her
// comment at 10:00 but changes nothing, so her comment stays.
it('settles on one answer, also if two people had given the same one before', () => {
  const pass = (comments: string) => answer({ status: 'COMPLETE', comments });
  const month = sent(save(blank, 'LINERS', pass(''), '04 09:00'));
  const his = merge(month, save(blank, 'LINERS', pass(''), '04 11:00'), mergeRules) as MhcMonthData;
  const hers = save(month, 'LINERS', pass('Fine'), '04 10:00');
  expect(find(meet(hers, his), 'LINERS')).toMatchObject({ comments: 'Fine' });
});

// The check is dated 5 October 09:00 but is emptied at 09:05 the day before, almost 24 hours
// earlier by the clock. The newer answer still has to count, since it was made by somebody who had
// the reading before them.
it('lets a reading be emptied that a fast clock has dated, after another app has saved the month by a right one', () => {
  const fast = save(blank, 'VAT_WASH', washed('84', '58', '5'), '05 09:00');
  const month = { ...fast, lastUpdatedDate: farmTime('2026-10-04 09:00') };
  const check = washed('', '58', '5')(find(month, 'VAT_WASH'));
  const left = mergedCheck({ check, seen: [month] }, month, farmTime('2026-10-04 09:05'));
  expect(left).toMatchObject({ washStartTemp: '', washEndTemp: '58', status: 'INCOMPLETE' });
});

// The check has a status of COMPLETE without readings, a field that is unknown here and four vats.
// Merging must neither work out its status again nor drop any of this.
it('leaves alone what other apps have put into a check, unless both have changed it', () => {
  const odd = { status: 'COMPLETE', lastUpdatedDate: 5, probe: 'B' };
  const vats = [1, 2, 3, 4].map((number) => vat(number, { probe: 1 }, {}));
  const ticked = Object.assign({ ...find(blank, 'VAT_WASH') }, odd);
  const fourVats = Object.assign({ ...find(blank, cooling) }, odd, { vats });
  const month = sent(withCheck(withCheck(blank, ticked), fourVats));
  const hers = save(month, 'CLAWS', failed('Worn'), '04 09:00');
  const his = save(month, cooling, milk(1, 'milking1'), '04 10:00');
  const left = meet(hers, his);
  // Nobody touched this check, so it has to be equal in every field, its date included.
  expect(find(left, 'VAT_WASH')).toEqual(ticked);
  // Only vat 1 gains readings; the empty objects accept whatever vats 2 and 3 hold, but there must
  // be four.
  expect(find(left, cooling)).toMatchObject({
    probe: 'B',
    vats: [vat(1, { probe: 1, ...done }, {}), {}, {}, vat(4, { probe: 1 }, {})],
  });
});

// The last three columns are my answer, theirs and the result; mine is an hour later. In the row
// for CLAWS their fault is the one known before, so it is no change and does not hold against my
// pass.
it.each<[MhcCheckType, string[], known: string, before: Change, mine: Change, theirs: Change, left: object]>([
  [
    'VAT_WASH',
    [],
    '{"washEndTemp":"7"}',
    washed('', '7', ''),
    washed('84', '', '7'),
    washed('', '7', '5'),
    { washStartTemp: '84', washEndTemp: '', recycleWashTime: '7' },
  ],
  [
    cooling,
    ['vats', '1', 'milking1'],
    '',
    answer({}),
    milk(1, 'milking1', { startTime: start, lastCupsOffTemp: '9' }),
    milk(1, 'milking1', { startTime: start, endTime: end }),
    { vats: [{ milking1: { startTime: start, endTime: end, lastCupsOffTemp: '9' } }] },
  ],
  [
    'CLAWS',
    [],
    '{"reason":"Worn","status":"COMPLETE_WITH_ISSUES"}',
    failed('Worn'),
    answer({ status: 'COMPLETE' }),
    failed('Worn'),
    { status: 'COMPLETE' },
  ],
])('merges %s as it was entered before the app told one reading from another', (...given) => {
  const [type, part, known, before, mine, theirs, left] = given;
  const month = save(blank, type, before, '04 08:00');
  const waiting = save(month, type, mine, '04 10:00');
  // Replaces what save has noted by the coarser form: one entry for a whole check or milking, with
  // its former answers as JSON text. Merging has to find out from that text which single readings
  // were changed, as with washEndTemp, which was 7 and is now empty. In the path, vats are named
  // by number from 1.
  waiting.entered = { answers: [{ path: ['content', 'checks', type, ...part], before: [known] }] };
  const downloaded = sent(save(month, type, theirs, '04 09:00'));
  const merged = merge(downloaded, waiting, mergeRules) as MhcMonthData;
  expect(find(merged, type)).toMatchObject(left);
});

describe('whatever two people do with a check within an hour, it has both answers', () => {
  const checks: [MhcCheckType, before: Record<string, Change>, changes: Record<string, Change>][] = [
    [
      'VAT_WASH',
      { 'not begun': answer({}), done: washed('84', '58', '5') },
      {
        'a start': answer({ washStartTemp: '80' }),
        'another start': answer({ washStartTemp: '81' }),
        'no start': answer({ washStartTemp: '' }),
        'an end': answer({ washEndTemp: '60' }),
        'all readings': washed('79', '61', '7'),
      },
    ],
    [
      'CLAWS',
      { 'not begun': answer({}), failed: failed('Worn') },
      {
        'a pass': answer({ status: 'COMPLETE' }),
        'a pass with a comment': answer({ status: 'COMPLETE', comments: 'Fine' }),
        'a fault': failed('Worn, and split'),
      },
    ],
    [
      cooling,
      { 'not begun': answer({}), 'with one vat': oneVat, 'with two vats': twoVats },
      {
        'a milking': milk(1, 'milking1', { ...done, lastCupsOffTemp: '8' }),
        'a reading': milk(1, 'milking1', { startTime: start, lastCupsOffTemp: '10' }),
        'a last reading': milk(1, 'milking1', { lastReadingTemp: '6' }),
        'milk in the vat': milk(1, 'milking1', { startTime: start, milkInVat: true, milkInVatTemp: '4' }),
        'the next milking': milk(1, 'milking2', { ...done, lastCupsOffTemp: '7' }),
        'another vat': anotherVat,
        'another vat with a milking': inTurn(anotherVat, milk(Infinity, 'milking1')),
        'a vat less': oneVatLess,
        'a reading of the last vat': milk(Infinity, 'milking2', { lastCupsOffTemp: '3' }),
        'a longer milking': longer,
        'a longer milking with its reading': inTurn(longer, milk(1, 'milking1', { lastReadingTemp: '2' })),
      },
    ],
  ];

  // Makes one test for each type and starting state, seven in all, and each runs through all pairs
  // of its changes: 121 for cooling with its eleven.
  it.each(
    checks.flatMap(([type, befores, changes]) =>
      Object.entries(befores).map(([name, before]) => [type, name, before, changes] as const),
    ),
  )('%s %s', (type, _name, before, changes) => {
    const month = sent(save(blank, type, before, '03 08:00'));
    for (const [one, change] of Object.entries(changes)) {
      // The times are 40 minutes apart and on both sides of noon, so that the changes count as one
      // piece of work.
      const hers = save(month, type, change, '04 11:40');
      for (const [other, another] of Object.entries(changes)) {
        const his = save(month, type, another, '04 12:20');
        // Worked out without merge, so that a mistake there cannot hide in the expected value.
        const both = answersOfBoth(...([month, hers, his].map((version) => find(version, type)) as Versions));
        for (const phones of [
          [hers, his],
          [his, hers],
        ] as const) {
          const check = find(meet(...phones), type);
          expect(answersOf(check), `${one} and ${other}`).toEqual(both);
          // The status must fit the merged readings, and not be the one that either phone had.
          expect(withStatus(check).status, `${one} and ${other}`).toBe(check.status);
        }
        // Here the second person has seen the first one's answer, so theirs holds in full, even
        // where it empties a reading or removes a vat.
        const seen = sent(hers);
        const afterwards = save(seen, type, another, '04 12:20');
        const merged = merge(seen, afterwards, mergeRules) as MhcMonthData;
        expect(answersOf(find(merged, type)), `${one}, then ${other}`).toEqual(
          answersOf(find(afterwards, type)),
        );
      }
    }
  });

  type Versions = [before: MhcCheck, earlier: MhcCheck, later: MhcCheck];
  type Answers = Record<string, unknown>;

  /** Without what is empty or follows from the others: `{ 'vats 0 milking1 endTime': 5 }`. */
  function answersOf(part: object, above = ''): Answers {
    // Makes a flat list, so that single answers can be compared by name. Vats are named by index
    // here: 'vats 0' is vat 1. The field vatNumber stays in, as it tells whether a vat exists. A
    // status counts only where there is a reason field, because elsewhere it follows from the
    // readings.
    const answers = Object.entries(part).flatMap(([field, value]) => {
      const isEmpty = ['', null, undefined, false, '<4hr', 'INCOMPLETE'].includes(value);
      const follows = field === 'status' ? !('reason' in part) : /^lastUpdated|^milkInVat$/.test(field);
      if (isEmpty || follows) return [];
      const name = above + field;
      return typeof value === 'object' ? Object.entries(answersOf(value, `${name} `)) : [[name, value]];
    });
    return Object.fromEntries(answers) as Answers;
  }

  /** Of two changes of one answer, the later one, unless it takes something away. */
  function answersOfBoth(...versions: Versions): Answers {
    // These are new objects, so the loop below may change them without touching the checks.
    const [before, earlier, later] = versions.map((check) => answersOf(check));
    // A pass or fail is taken as a whole, never field by field: a changed answer with a fault goes
    // first, then the later change, then the earlier one.
    if ('reason' in versions[0]) {
      const changed = [later, earlier].filter((one) => JSON.stringify(one) !== JSON.stringify(before));
      return changed.find(({ status }) => status === 'COMPLETE_WITH_ISSUES') ?? changed[0] ?? before;
    }
    const fields = Object.keys({ ...before, ...earlier, ...later });
    for (const [remover, user] of [
      [earlier, later],
      [later, earlier],
    ]) {
      // Whoever has entered something in a vat has the vats before it, too.
      const isUsed = fields.some(
        (field) => /^vats [12]/.test(field) && user[field] && user[field] !== before[field],
      );
      // Index 1 is the second vat, the only one that can go, since no starting state has more than
      // two.
      const isRemoved = before['vats 1 vatNumber'] && !remover['vats 1 vatNumber'];
      // Gives the removed vat back to whoever removed it, with its former values. It then no
      // longer counts as a change, and only the other person's new reading does.
      if (isUsed && isRemoved)
        for (const field of fields) if (/^vats 1/.test(field)) remover[field] = before[field];
    }
    // The shorter duration was dropped as empty, so milkingTime is there only for the longer one.
    // If the two differ, the last reading comes from whoever chose the longer one, because the
    // other was taken for a different duration.
    const isSameDuration = earlier.milkingTime === later.milkingTime;
    const longerOne = [later, earlier].find(({ milkingTime }) => milkingTime);
    const both = fields.map((field) => {
      if (!isSameDuration && field.endsWith('lastReadingTemp')) return [field, longerOne![field]];
      // Later values come first, and the first that is not empty wins. With 84 before, 80 at 11:40
      // and nothing at 12:20 give 80; if only one person changed the reading and emptied it, it is
      // gone.
      const changed = [later, earlier].map((one) => one[field]).filter((value) => value !== before[field]);
      return [field, changed.length ? changed.find(Boolean) : before[field]];
    });
    return Object.fromEntries(both.filter(([, value]) => value));
  }
});
