import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { type FertiliserProduct } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { onPaddock, paddock, product, spread } from '@/testing/land';
import { readTab } from '@/testing/record-tabs';
import { nowIs } from '@/testing/treatments';

import { applicationForm } from './application-form';
import { fertiliserPage, fertiliserTabs, removeApplication } from './applications';

const paddocks = [
  ...['Paddock 10', 'Paddock 2', 'North'].map((name) => paddock(name, { blockArea: 2 })),
  paddock('Sold', { active: false }),
];
const products = [
  product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha', manufacturer: 'Stonemere' }),
  product<FertiliserProduct>('Pond', { subType: 'Effluent', manufacturer: 'Effluent' }),
];
const urea = (where: string[], on: string, but: Partial<FertiliserApplication>) =>
  Object.assign(
    spread(
      'Urea',
      where.map((name) => onPaddock(name)),
      on,
    ),
    but,
  );
const rate = { recordingMethod: 'Rate', rateApplied: 60 };

it('lists fertiliser and effluent apart, the latest first', () => {
  const applications = [
    urea(['Paddock 2'], '3 Jun', { recordingMethod: 'Amount', amountApplied: 2.5, amountUnit: 't' }),
    urea(['Paddock 10', 'Sold', 'Paddock 2'], '3 Jun', rate),
    urea(['North'], '4 Jun', rate),
    spread('Withdrawn', [onPaddock('North', null, { active: false })], '2 Jun'),
    spread('Pond', [onPaddock('North')], '1 Jun'),
  ];
  expect(fertiliserTabs([applications, paddocks, products, []]).map(readTab)).toEqual([
    [
      0,
      'History',
      'Urea | 60 kg/ha | North | Tue 4 Jun 2024 | REMOVE, Repeat ...',
      'Urea | 2.5 t | Paddock 2 | Mon 3 Jun 2024 | REMOVE, Repeat ...',
      'Urea | 60 kg/ha | Paddock 2 - Paddock 10 - Sold | Mon 3 Jun 2024 | REMOVE, Repeat ...',
      'Sun 2 Jun 2024 | REMOVE, Repeat ...',
    ],
    [0, 'History', 'Pond | North | Sat 1 Jun 2024 | REMOVE, Repeat ...'],
  ]);
});

it.each([
  [
    urea(['Paddock 2', 'Elsewhere', 'North'], '3 Jun', rate),
    'Stonemere',
    'North (2 ha) 100%, Paddock 2 (2 ha) 100%',
    '60 kg/ha',
  ],
  [spread('Pond', [onPaddock('Sold', null)], '3 Jun'), undefined, 'Sold ', undefined],
  [spread('Withdrawn', [onPaddock('North', 50, { active: false })], '3 Jun'), undefined, '', undefined],
])('tells of an application what is known', (application, maker, where, rate) => {
  const {
    standing,
    facts: lines = [],
    fertiliser,
  } = fertiliserPage(application, { paddocks, products, cabinet: [] });
  expect(standing.messages).toEqual([...(maker ? [maker] : []), 'Applied: Mon 3 Jun 2024']);
  expect(lines.map((line) => Object.values(line).join(' ')).join(', ')).toBe(where);
  expect(fertiliser?.amount.Rate).toBe(rate);
});

it('keeps an application that the server didn’t let go, and lines that were taken back', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const application = urea(['North', 'Paddock 2'], '3 Jun', rate);
  await farmService.save('fertiliserApplications', asNew(structuredClone(application)));
  const form = app.openForm(applicationForm, application);
  app.refuse();
  app.yes();
  await form.remove();
  expect([app.news, app.went]).toEqual([['alert'], []]);

  app.server.offline = true;
  const [north, second] = application.paddocks;
  form.answer({ paddocks: [{ ...north, active: false }, second, onPaddock('Sold', 5, { active: false })] });
  await form.save();
  const [{ active, paddocks: lines }] = await farmService.load('fertiliserApplications');
  expect([active, lines]).toEqual([true, [{ ...north, active: false, paddockCovered: null }, { ...second }]]);

  app.yes();
  await app.run(removeApplication, application);
  expect(await farmService.load('fertiliserApplications')).toEqual([]);
});
