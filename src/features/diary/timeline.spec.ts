/*
 * Tests which records the timeline shows and in what order, how the dials are counted and sorted,
 * and how an age is put into words. Two made-up diary kinds stand in for the real ones: one leaves
 * counting to the timeline, the other supplies its own value.
 */
import { nowAt } from '@/core/dates/time';
import { wayTo } from '@/navigation/way-to';
import { farmTime } from '@/testing/farm-time';

import { type DiaryKind, type LoadedRow, type Stamped } from './diary-kind';
import { timeAgo, timelineOf } from './timeline';

interface Note extends Stamped {
  text: string;
}
interface Month extends Stamped {
  done: number;
}

const names: Record<number, string> = { 7: 'Aroha' };
/**
 * The list page doubles as the dial's title, so two rows of this kind can be told apart in the
 * results.
 */
const notes = (order: number, listPage: 'PaddocksListPage' | 'FeedRecordsListPage'): DiaryKind<Note> => ({
  name: 'Notes',
  listPage,
  of: { listName: 'allPaddockNotes', detailPage: () => wayTo('PaddocksListPage') },
  timeline: { title: ({ text }) => text },
  dial: { order, title: listPage },
});
/**
 * Its dial takes the count from the first record alone, not from the number of records.
 */
const checks: DiaryKind<Month> = {
  name: 'Checks',
  of: { listName: 'mhcFarmData', detailPage: () => wayTo('MhcFarmSummaryPage') },
  listPage: 'MhcFarmSummaryPage',
  timeline: {
    title: ({ done }) => `Checks: ${done}`,
    status: ({ done }) => `${done} of 5`,
  },
  dial: { order: 2, show: ([{ done }]) => ({ title: 'June', value: `${done} / 5`, tone: 'begun' }) },
};

const view = (rows: LoadedRow[], now: string) =>
  timelineOf(rows, (id) => names[id] ?? '', nowAt(farmTime(now)));

it('shows what was changed since a week ago, latest first', () => {
  const changed = (text: string, date: string, but: Stamped = {}): Note => ({
    text,
    lastUpdatedDate: farmTime(date),
    ...but,
  });
  // The first two lie on either side of the limit: at 23:59 on 10 June the week reaches back to
  // midnight at the start of 3 June, and one millisecond earlier is out. User 8 has no name and
  // gives an empty text. For the imported note the provider, in capitals, wins over user 7.
  const records = [
    changed('first of the week', '2024-06-03 00:00'),
    { text: 'a moment too early', lastUpdatedDate: farmTime('2024-06-03 00:00') - 1 },
    { text: 'never stamped' },
    changed('by a clock that is ahead', '2024-06-11 08:00', { lastUpdatedUser: 8 }),
    changed('today', '2024-06-10 09:30', { lastUpdatedUser: 7 }),
    changed('imported', '2024-06-10 09:30', { lastUpdatedUser: 7, externalProvider: 'MINDA Live' }),
  ];
  const { timelineEntries } = view([{ row: notes(1, 'PaddocksListPage'), records }], '2024-06-10 23:59');
  expect(timelineEntries.map(({ title, changedBy }) => [title, changedBy])).toEqual([
    ['by a clock that is ahead', ''],
    ['today', 'Aroha'],
    ['imported', 'MINDA LIVE'],
    ['first of the week', ''],
  ]);
});

it('lets each kind count as it does, and puts what is empty last', () => {
  const lately = { text: 'dry', lastUpdatedDate: farmTime('2024-06-10 08:00') };
  const dials = (done: number) => {
    const months: Month[] = [{ done }, { ...lately, done: 5 }];
    return view(
      [
        { row: checks, records: months },
        { row: notes(3, 'FeedRecordsListPage'), records: [lately, lately] },
        { row: notes(1, 'PaddocksListPage'), records: [] },
      ],
      '2024-06-10 12:00',
    ).timelineDials.map(({ title, value, tone }) => [title, value, tone].join(' '));
  };
  // June has order 2 and comes before order 3; the dial with order 1 has no records and goes last.
  expect(dials(2)).toEqual(['June 2 / 5 begun', 'FeedRecordsListPage 2 done', 'PaddocksListPage 0 none']);
  // With 0 of 5 done June counts as empty, though its tone is still 'begun'. Among the empty ones
  // the order holds again, 1 before 2.
  expect(dials(0)).toEqual(['FeedRecordsListPage 2 done', 'PaddocksListPage 0 none', 'June 0 / 5 begun']);
});

// Ages are rounded down: 1439 minutes are 23 hours, not a day. A time in the future reads as just
// now. Seven days must still have a text, because a record from the start of the oldest day shown
// can be almost eight days old.
it.each([
  [-5, 'Just Now'],
  [1.99, 'Just Now'],
  [2, '2 Mins Ago'],
  [59.9, '59 Mins Ago'],
  [60, '1 Hour Ago'],
  [120, '2 Hours Ago'],
  [24 * 60 - 1, '23 Hours Ago'],
  [24 * 60, '1 Day Ago'],
  [48 * 60, '2 Days Ago'],
  [8 * 24 * 60 - 1, '7 Days Ago'],
  [8 * 24 * 60, ''],
])('says of %d minutes: %s', (minutes, text) => {
  const now = nowAt(farmTime('2024-06-10 12:00'));
  expect(timeAgo(now.time - minutes * 60_000, now)).toBe(text);
});
