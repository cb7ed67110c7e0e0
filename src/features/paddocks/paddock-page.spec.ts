import { type AgrichemicalProduct, type FeedProduct, type FertiliserProduct } from '@/records/products';
import { grazed, ofProduct, onPaddock, paddock, product, spread, sprayed } from '@/testing/land';
import { halfDay, nowIs } from '@/testing/treatments';

import { type LandRecords, paddockHistory } from './paddock-history';
import { noteOn } from './paddock-notes';
import { paddockPage } from './paddock-page';

const north = paddock('North', { farmAreaType: 'Support Land' });
const onNorth = [onPaddock('East'), onPaddock('North')];
const notHere = [onPaddock('North', 100, { active: false })];
const noted = (on: string, notes: string) =>
  Object.assign(noteOn(north), { date: halfDay(`${on} AM`), notes });

const nothing: LandRecords = {
  allPaddocks: [],
  allPaddockNotes: [],
  fertiliserApplications: [],
  feedApplications: [],
  agrichemicalApplicationsV2: [],
  fertiliserProducts: [],
  feedProducts: [],
  agrichemicalProducts: [],
};

it.each([
  [
    'by the last of its sprays, also one to come',
    '3 Jun 08:00',
    ['Support Land', 'Clear By: Thu 6 Jun 2024 PM'],
  ],
  ['no more', '6 Jun 12:00', ['Support Land']],
])('tells until when stock has to stay off: %s', (_, time, messages) => {
  const sprays = [
    sprayed(onNorth, '3 Jun AM', 1),
    sprayed(onNorth, '5 Jun AM', 1),
    sprayed(notHere, '3 Jun AM', 30),
  ];
  const land = { ...nothing, agrichemicalApplicationsV2: sprays };
  expect(paddockPage(north, land, nowIs(time)).standing.messages).toEqual(messages);
});

it('shows an empty size where there is none', () => {
  expect(paddockPage(north, nothing, nowIs('3 Jun 08:00')).facts).toEqual([
    { 'Size (Hectares)': '', 'Typical Coverage (%)': 95 },
  ]);
});

it('tells what has happened, the latest day first and each day from morning to evening', () => {
  const fed = Object.assign(grazed('1/2 of North', '3 Jun', 'PM'), {
    products: [ofProduct('2 Bales of Hay'), ofProduct('1 kg of Meal')],
    notes: 'Gate left open.',
  });
  const land: LandRecords = {
    ...nothing,
    allPaddockNotes: [
      noted('3 Jun', 'Trough leaks'),
      { ...noted('3 Jun', 'Not here'), paddock: noteOn(paddock('East')).paddock },
    ],
    fertiliserApplications: [
      Object.assign(spread('Urea', onNorth, '3 Jun'), { rateApplied: 80, notes: 'Windy' }),
      spread('Pond', onNorth, '3 Jun'),
      spread('Unknown', onNorth, '4 Jun'),
      spread('Urea', notHere, '3 Jun'),
    ],
    feedApplications: [
      grazed('North', '3 Jun', 'All Day'),
      fed,
      grazed('250 m2 of North', '3 Jun'),
      grazed('East', '3 Jun'),
    ],
    agrichemicalApplicationsV2: [
      Object.assign(sprayed(onNorth, '2 Jun PM', 3), {
        products: [ofProduct('1 Litres of Weedout')],
        rateApplied: 2,
      }),
      sprayed(notHere, '2 Jun PM', 3),
    ],
    fertiliserProducts: [
      product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha' }),
      product<FertiliserProduct>('Pond', { subType: 'Effluent' }),
    ],
    feedProducts: ['Hay', 'Meal'].map((name) => product<FeedProduct>(name)),
    agrichemicalProducts: [product<AgrichemicalProduct>('Weedout')],
  };
  const told = paddockHistory(north, land).map(({ title, lines, opens }) => [
    opens![0],
    [title, ...lines].join(' | '),
  ]);
  const [monday, sunday] = ['Mon 03 June 2024', 'Sun 02 June 2024'];
  expect(told).toEqual([
    ['FertiliserDetailPage', 'Tue 04 June 2024'],
    ['PaddockNoteDetailPage', `Note | Trough leaks | ${monday}`],
    ['FeedDetailPage', `Grazed 250 m2, Herd A | ${monday} AM`],
    [
      'FeedDetailPage',
      `Grazed 1/2, Herd A | • 2 Bales of Hay\n• 1 kg of Meal | Gate left open. | ${monday} PM`,
    ],
    ['FeedDetailPage', `Grazed, Herd A | ${monday} All Day`],
    ['FertiliserDetailPage', `Pond applied | ${monday}`],
    ['FertiliserDetailPage', `Urea | 80 kg/ha | Windy | ${monday}`],
    ['AgrichemicalDetailV2Page', `Agrichemical Spray | 2 L/ha | • 1 Litre of Weedout | ${sunday} PM`],
  ]);
});
