import { type FertiliserProduct } from '@/records/products';
import { grazed, onPaddock, paddock, product, spread, sprayed } from '@/testing/land';
import { nowIs } from '@/testing/treatments';

import { paddockSummaries } from './paddock-summaries';

const all = ['North', 'East'].map((name) => paddock(name));
const products = [
  product<FertiliserProduct>('Urea', { subType: 'Commercial' }),
  product<FertiliserProduct>('Lime', { subType: 'Other' }),
  product<FertiliserProduct>('Pond', { subType: 'Effluent', effluentType: 'Liquid' }),
  product<FertiliserProduct>('Solids', { subType: 'Effluent', effluentType: 'Solid' }),
];
const on = (name: string, active = true) => [onPaddock(name, 100, { active })];
const twoMobs = [grazed('North', '3 Jun', 'PM'), grazed('North', '3 Jun')];

it.each([
  [
    'in the morning already who comes in the afternoon',
    [grazed('North', '3 Jun', 'PM')],
    '3 Jun 08:00',
    '*Herd A Grazing PM',
  ],
  [
    'who is there in the morning',
    [grazed('1/2 of North', '3 Jun')],
    '3 Jun 11:59',
    '*Herd A Grazing (1/2) AM',
  ],
  ['who was there in the morning', [grazed('North', '3 Jun')], '3 Jun 12:00', 'Herd A Grazed AM'],
  [
    'who is there in the afternoon',
    [grazed('1/2 of North', '3 Jun', 'PM')],
    '3 Jun 12:00',
    '*Herd A Grazing (1/2) PM',
  ],
  ['who is there all day', [grazed('North', '3 Jun', 'All Day')], '3 Jun 23:59', '*Herd A Grazing'],
  ['that yesterday is over', [grazed('North', '3 Jun', 'All Day')], '4 Jun 00:00', 'Grazed 1 day ago'],
  ['how much was grazed', [grazed('25% of North', '3 Jun')], '6 Jun 08:00', 'Grazed 3 days ago (25%)'],
  ['it in square metres', [grazed('250 m2 of North', '3 Jun')], '6 Jun 08:00', 'Grazed 3 days ago (250 m2)'],
  ['one percent from all', [grazed('1% of North', '3 Jun')], '6 Jun 08:00', 'Grazed 3 days ago (1%)'],
  ['calendar days after a long one', [grazed('North', '7 Apr')], '8 Apr 00:00', 'Grazed 1 day ago'],
  ['calendar days after a short one', [grazed('North', '29 Sep')], '30 Sep 00:00', 'Grazed 1 day ago'],
  [
    'the latest',
    ['1 Jun', '2 Jun', '4 Jun', '31 May'].map((day) => grazed('North', day)),
    '3 Jun 08:00',
    'Grazed 1 day ago',
  ],
  ['of two mobs, the one that is there', twoMobs, '3 Jun 11:59', '*Herd A Grazing AM'],
  ['the other when it has come', twoMobs, '3 Jun 12:00', '*Herd A Grazing PM'],
  ['nothing of another paddock', [grazed('East', '3 Jun')], '3 Jun 08:00', 'Not Yet Grazed...'],
])('tells of grazing %s', (_, feeds, time, text) => {
  const now = nowIs(time);
  const north = paddockSummaries([all, feeds, [], [], []], now).at(-1)!;
  expect(`${north.currentlyGrazing ? '*' : ''}${north.grazingText}`).toBe(text);
});

it.each([
  [
    'the latest',
    [spread('Urea', on('North'), '1 Jun'), spread('Lime', on('North'), '2 Jun')],
    '1 day ago Lime',
  ],
  [
    'last on one day',
    [
      Object.assign(spread('Urea', on('North'), '3 Jun'), { lastUpdatedDate: 2 }),
      Object.assign(spread('Lime', on('North'), '3 Jun'), { lastUpdatedDate: 1 }),
    ],
    '0 days ago Urea',
  ],
  [
    'effluent beside what went on the same day',
    [spread('Urea', on('North'), '3 Jun'), spread('Pond', on('North'), '3 Jun')],
    '0 days ago Effl. Liquid Appl.\n0 days ago Urea',
  ],
  [
    'effluent and fertiliser of different days, each with its own',
    [
      ...[spread('Urea', on('North'), '2 Jun'), spread('Pond', on('North'), '1 Jun')],
      ...[spread('Lime', on('North'), '31 May'), spread('Pond', on('North'), '30 May')],
    ],
    '2 days ago Effl. Liquid Appl.\n1 day ago Urea',
  ],
  ['effluent alone', [spread('Pond', on('North'), '2 Jun')], '1 day ago Effl. Liquid Appl.'],
  [
    'nothing of solids, of what is to come or isn’t known',
    [
      spread('Solids', on('North'), '1 Jun'),
      spread('Urea', on('North'), '4 Jun'),
      spread('Dust', on('North'), '1 Jun'),
    ],
    '',
  ],
  ['nothing of a paddock that was taken back', [spread('Urea', on('North', false), '1 Jun')], ''],
])('tells of what was spread %s', (_, applications, text) => {
  const now = nowIs('3 Jun 08:00');
  const north = paddockSummaries([all, [], applications, [], products], now).at(-1)!;
  expect(String(north.spreadText)).toBe(text);
});

it('lists paddocks by name, and says which stock has to stay off', () => {
  const sprays = [
    sprayed(on('Paddock 10'), '3 Jun AM', 1),
    sprayed(on('Paddock 2'), '1 Jun PM', 1),
    sprayed(on('Hill'), '3 Jun PM', 7),
    // Imported records may have a time.
    Object.assign(sprayed(on('East'), '3 Jun AM', 1), { appliedDate: nowIs('3 Jun 07:30').time }),
    Object.assign(sprayed(on('West'), '3 Jun AM', 1), { appliedDate: nowIs('3 Jun 08:30').time }),
    sprayed(on('Old'), '1 Jun AM', 7),
  ];
  const paddocks = ['Paddock 10', 'Old', 'Paddock 2', 'Hill', 'East', 'West'].map((name) =>
    paddock(name, { active: name !== 'Old' }),
  );
  const summaries = paddockSummaries([paddocks, [], [], sprays, []], nowIs('3 Jun 08:00'));
  expect(summaries.map(({ paddock, currentlyWithholding }) => [paddock.name, currentlyWithholding])).toEqual([
    ['East', true],
    ['Hill', false],
    ['Old', true],
    ['Paddock 2', false],
    ['Paddock 10', true],
    ['West', false],
  ]);
});
