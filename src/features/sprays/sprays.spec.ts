import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
} from '@/records/agrichemical-application';
import { ProductLine } from '@/records/land/lines';
import { withoutProduct } from '@/records/land/product-lines';
import { type AgrichemicalProduct } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { ofProduct, onPaddock, paddock, product, sprayed } from '@/testing/land';
import { readTab } from '@/testing/record-tabs';
import { halfDay, nowIs } from '@/testing/treatments';
import { tab } from '@/components/record-list/record-tabs';

import { earlierSprayPage, markAsGrazed } from './earlier-sprays';
import { isSprayComplete, sprayForm, withChemicals } from './spray-form';
import { sprayHistory } from './spray-history';
import { repeatSpray, sprayPage } from './sprays';

const takenBack = { active: false };
const paddocks = [paddock('Paddock 10'), paddock('Paddock 2'), paddock('Sold', takenBack)];
const products = ['b-mix', 'Alpha', 'Zeta'].map((name) => product<AgrichemicalProduct>(name));
const chemicals = products.map(({ name }) => ofProduct(`2 Litres of ${name}`));

const spray = (on: string, but: Partial<AgrichemicalApplicationV2> = {}, where = ['Paddock 2']) =>
  Object.assign(
    sprayed(
      where.map((name) => onPaddock(name)),
      on,
      3,
    ),
    { rateApplied: 2.5, products: chemicals, ...but },
  );
const earlierSpray = (on: string, but: Partial<AgrichemicalApplication> = {}): AgrichemicalApplication => ({
  externalGUID: `earlier ${on}`,
  active: true,
  farm: { idFarmLogical: 100 },
  schemaVersion: 1,
  location: 'Race',
  product: { name: 'Other' },
  otherProductDetail: 'Hot water',
  rate: '2 L/ha',
  withholdingPeriod: 3,
  appliedDate: halfDay(on),
  ...but,
});

it('lists both versions of the record together, the latest first', () => {
  const notPaddock2 = [onPaddock('Paddock 2', null, takenBack)];
  const current = [
    spray('2 Jun AM', {}, ['Sold', 'Paddock 10', 'Paddock 2', 'Elsewhere']),
    spray('3 Jun AM', { paddocks: notPaddock2, location: 'Yards', products: [ofProduct('1 kg of Gone')] }),
    spray('3 Jun PM', { products: [chemicals[0], { ...chemicals[1], ...takenBack }] }),
  ];
  const sections = sprayHistory([[earlierSpray('3 Jun AM')], current, paddocks, products, []]);
  expect(readTab(tab('', ...sections))).toEqual([
    0,
    'History',
    'b-mix | 2.5 L/ha | Paddock 2 | Mon 3 Jun 2024 | REMOVE, Repeat ...',
    'Other | 2 L/ha | Race | Mon 3 Jun 2024 | REMOVE, Mark as Grazed',
    '2.5 L/ha | Yards | Mon 3 Jun 2024 | REMOVE, Repeat ...',
    'Alpha, Zeta, b-mix | 2.5 L/ha | Paddock 2 - Paddock 10 - Sold | Sun 2 Jun 2024 | REMOVE, Repeat ...',
  ]);
});

it('lists two sprays of one paddock and half-day in the same order on all phones', () => {
  const both = ['one', 'other'].map((externalGUID) => spray('3 Jun AM', { externalGUID }));
  const listed = [both, both.toReversed()].map((current) =>
    sprayHistory([[], current, paddocks, products, []])[0].records.map(({ externalGUID }) => externalGUID),
  );
  expect(listed[0]).toEqual(listed[1]);
});

it.each<[string, Partial<AgrichemicalApplicationV2>, string[], string[]]>([
  [
    '6 Jun 11:59',
    {},
    ['Clear By: Thu 6 Jun 2024 PM'],
    ['checked: Date Applied Mon 3 Jun 2024 AM', 'pulse: Clear By Thu 6 Jun 2024 PM'],
  ],
  ['6 Jun 12:00', {}, [], ['checked: Date Applied Mon 3 Jun 2024 AM', 'checked: Cleared Thu 6 Jun 2024 PM']],
  ['3 Jun 08:00', { withholdingPeriod: 0 }, [], ['checked: Date Applied Mon 3 Jun 2024 AM']],
])('tells on %s until when stock has to stay off %o', (now, but, messages, milestones) => {
  const page = sprayPage(spray('3 Jun AM', but), { paddocks, products, cabinet: [] }, nowIs(now));
  expect(page.standing.messages).toEqual(messages);
  expect(page.milestones!.map(({ mark, title, lines }) => `${mark}: ${title} ${lines}`)).toEqual(milestones);
});

it('tells how much of each chemical was sprayed', () => {
  const lines = [ofProduct('1 Litres of Zeta'), ofProduct('2 Litres of Alpha')];
  const choice = { paddocks, products, cabinet: [] };
  const { facts = [] } = sprayPage(spray('3 Jun AM', { products: lines }), choice, nowIs('3 Jun 08:00'));
  expect(facts.slice(0, 2).map((line) => Object.values(line).join(': '))).toEqual([
    'Alpha: 2 Litres',
    'Zeta: 1 Litre',
  ]);
});

it.each<[string, Partial<AgrichemicalApplication>, string[], string, string]>([
  ['5 Jun 23:59', {}, ['Withholding for 3 days', 'Date Clear: Thu 06 Jun 2024'], 'pulse, none', 'TBC'],
  ['6 Jun 00:00', {}, [], 'checked, pulse', 'TBC'],
  ['3 Jun 08:00', { withholdingPeriod: undefined }, [], 'checked, pulse', 'TBC'],
  [
    '3 Jun 08:00',
    { grazedDate: halfDay('3 Jun AM') },
    ['Grazed: 03 Jun 2024'],
    'checked, checked',
    'Monday 03 Jun 2024',
  ],
])('tells on %s how an earlier spray with %o stands', (now, but, messages, marks, grazed) => {
  const { standing, milestones = [] } = earlierSprayPage(earlierSpray('3 Jun AM', but), nowIs(now));
  expect(standing.messages).toEqual(messages);
  expect(!!standing.actions?.length).toBe(marks === 'checked, pulse');
  expect(!!standing.notEdited).toBe(grazed === 'TBC');
  const [, clear, last] = milestones;
  expect([`${clear.mark}, ${last.mark}`, last.lines]).toEqual([marks, [grazed]]);
});

it('asks for the day on which an earlier spray was grazed, and stores it', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const [clear, withheld] = [earlierSpray('1 Jun AM'), earlierSpray('4 Jun AM')];
  await farmService.save('agrichemicalApplications', asNew(structuredClone(clear)));
  await farmService.save('agrichemicalApplications', asNew(structuredClone(withheld)));
  app.yes({ timestamp: halfDay('4 Jun AM') });
  await app.run(markAsGrazed, clear);
  await app.run(markAsGrazed, withheld);
  expect(app.asked.map(({ params: { minDate, maxDate } }) => [minDate, maxDate])).toEqual([
    ['2024-06-04', '2024-06-05'],
    ['2024-06-05', '2024-06-05'],
  ]);
  expect(app.news).toEqual([]);
  const grazed = (await farmService.load('agrichemicalApplications')).map(({ grazedDate }) => grazedDate);
  expect(grazed).toEqual([halfDay('4 Jun AM'), undefined]);
});

describe('The form of a spray', () => {
  const answers = {
    rateApplied: 2,
    withholdingPeriod: 0,
    plant: { name: 'Dock' },
    applicationMethod: 'Boom',
    products: [chemicals[0]],
  };
  it.each<[boolean, Partial<AgrichemicalApplicationV2>]>([
    [true, {}],
    [true, { products: [chemicals[0], ofProduct('0 kg of Zeta', takenBack)] }],
    [false, { products: [chemicals[0], ofProduct('0 kg of Zeta')] }],
    [false, { products: [] }],
    [false, { rateApplied: 0 }],
    [false, { withholdingPeriod: undefined }],
    [false, { plant: undefined }],
  ])('is complete: %s with %o', (isComplete, but) => {
    expect(isSprayComplete({ ...answers, ...but })).toBe(isComplete);
  });

  const [mix, alpha, zeta] = chemicals;
  it.each<[string, number | null, ProductLine[]]>([
    ['another chemical', null, [{ ...mix, productExternalGUID: 'Zeta' }, alpha]],
    ['one more', null, [mix, alpha, zeta]],
    ['a card without a chemical', 7, [mix, alpha, new ProductLine()]],
    ['another amount', 7, [{ ...mix, amount: 5 }, alpha]],
    ['one less', 7, [mix, withoutProduct(alpha)]],
  ])('asks for the withholding days again after %s: %s', (_, withholdingPeriod, products) => {
    const before = { products: [mix, alpha], withholdingPeriod: 7 };
    expect({ ...before, ...withChemicals(before, products) }).toEqual({ products, withholdingPeriod });
  });

  it.each([
    ['all its chemicals', 7, products],
    ['some of its chemicals', null, products.slice(0, 2)],
  ])('repeated with %s, begins with %s withholding days', (_, days, products) => {
    const { plant, applicationMethod } = answers;
    const earlier = spray('3 Jun AM', { plant, applicationMethod, withholdingPeriod: 7 });
    const choice = { paddocks, products, cabinet: [] };
    const [, params] = repeatSpray(choice, 'RepeatChemicalSwipe').opens([earlier], nowIs('5 Jun 16:30'));
    const { startsFrom } = params as { startsFrom: AgrichemicalApplicationV2 };
    expect([startsFrom.withholdingPeriod, isSprayComplete(startsFrom)]).toEqual([days, days === 7]);
  });

  it('takes the paddocks back when a spray turns out to have gone elsewhere', async () => {
    const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
    const farmService = TestBed.inject(FarmService);
    const stored = spray('3 Jun AM', { locationType: 'Paddock' });
    await farmService.save('agrichemicalApplicationsV2', asNew(structuredClone(stored)));
    const form = app.openForm(sprayForm, stored);
    form.answer({ paddocks: [...stored.paddocks, onPaddock('Paddock 10')] });
    form.answer({ locationType: 'Location', location: 'Yards' });
    await form.save();
    const [moved] = await farmService.load('agrichemicalApplicationsV2');
    const nowhere = { active: false, paddockExternalGUID: null, paddockCovered: null };
    expect([moved.location, moved.paddocks]).toEqual(['Yards', [{ ...stored.paddocks[0], ...nowhere }]]);

    const back = app.openForm(sprayForm, moved);
    back.answer({ locationType: 'Paddock', paddocks: [...moved.paddocks, onPaddock('Paddock 10')] });
    await back.save();
    const [again] = await farmService.load('agrichemicalApplicationsV2');
    expect([again.location, again.paddocks.map(({ active }) => active)]).toEqual([null, [false, true]]);
  });
});
