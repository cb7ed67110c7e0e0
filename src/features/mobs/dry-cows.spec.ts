import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { getAnimalIdToEstimatedRtvMap } from '@/records/herd-treatments/return-to-vat';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { readTab } from '@/testing/record-tabs';
import { driedOff, halfDay, halfDayText, nowIs } from '@/testing/treatments';

import {
  clearDryCows,
  completeDryCows,
  dryCowForm,
  dryCowPage,
  dryCowTabs,
  isDryCowComplete,
} from './dry-cows';

const withheld = { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') };
const cleared = { status: 'Cleared', clearedDate: halfDay('8 Jun AM') };

it('lists mobs to be dried off, and those whose milk is not clear yet', () => {
  const planned = (mob: string, start: string, but = {}) =>
    driedOff(mob, { treatmentStartDate: halfDay(start), ...but });
  const mobs = [
    planned('alpha', '3 Jun PM'),
    planned('Zulu', '3 Jun PM', { drug: {}, teatSealant: 'Sealtight' }),
    planned('Late', '2 Jun PM', { teatSealant: 'Other', otherTeatSealantDetail: 'Trial wax' }),
    planned('Bulls', '4 Jun PM', { drug: { name: 'Other' }, teatSealant: 'Other' }),
    planned('Next', '6 Jun AM'),
    driedOff('10', { ...withheld, milkingWithholdingPeriod: 0 }),
    driedOff('9', { ...withheld, milkingWithholdingPeriod: 0 }),
    driedOff('Herd', withheld),
    driedOff('Moved on', { ...withheld, treatmentStartDate: halfDay('3 Jun PM') }),
    driedOff('Clear', cleared),
  ];
  expect(dryCowTabs([mobs, []], nowIs('3 Jun 09:00')).map(readTab)).toEqual([
    [
      3,
      'Today',
      'Late | Drysecure, Trial wax | Due Today, Overdue | REMOVE, Complete Treatment',
      'Zulu | Sealtight | Due Today | REMOVE, Complete Treatment',
      'alpha | Drysecure | Due Today | REMOVE, Complete Treatment',
      'Upcoming',
      'Bulls | -- | Due Tomorrow | REMOVE, Complete Treatment',
      'Next | Drysecure | Due Thu 6 Jun 2024 AM | REMOVE, Complete Treatment',
    ],
    [
      2,
      'Ready to Be Cleared',
      '10 | Drysecure | Estimated Clear By | Mon 3 Jun 2024 AM | REMOVE, Clear',
      '9 | Drysecure | Estimated Clear By | Mon 3 Jun 2024 AM | REMOVE, Clear',
      'In Withholding',
      'Herd | Drysecure | Estimated Clear By | Fri 7 Jun 2024 PM | REMOVE',
      'Moved on | Drysecure | Estimated Clear By | Sat 8 Jun 2024 AM | REMOVE',
    ],
    [0, undefined, 'Clear | Drysecure | Cleared | Sat 8 Jun 2024 AM | REMOVE'],
  ]);
});

it.each<[string, Partial<DryCowTreatment>, string, string[]]>([
  [
    'to be dried off',
    {},
    '3 Jun 09:00',
    [
      ...['0 Complete Treatment', 'static Estimated Treatment Completed'],
      ...['none Estimated Meat Clear By', 'none Estimated Milk Clear By'],
    ],
  ],
  [
    'withheld, its meat clear before the milk',
    withheld,
    '4 Jun 09:00',
    [
      '1 Withholding for 4 days, Estimated Clear By 7 Jun 2024 PM',
      ...['checked Treatment Completed', 'checked Meat Cleared', 'static Estimated Milk Clear By'],
    ],
  ],
  [
    'ready',
    { ...withheld, meatWithholdingPeriod: 4 },
    '7 Jun 12:00',
    [
      ...['1 Mark As Clear', 'checked Treatment Completed'],
      ...['static Estimated Milk Clear By', 'checked Meat Cleared'],
    ],
  ],
  [
    'cleared',
    { ...withheld, ...cleared, meatWithholdingPeriod: 10 },
    '9 Jun 09:00',
    ['3 Cleared 8 Jun 2024 AM', 'checked Treatment Completed', 'checked Milk Cleared', 'none Meat Clear By'],
  ],
])('shows how far a mob is that is %s', (_, but, now, told) => {
  const mob = driedOff('Heifers', but);
  const { standing, milestones = [] } = dryCowPage(
    mob,
    getAnimalIdToEstimatedRtvMap([mob], nowIs(now)),
    nowIs(now),
  );
  const labels = (standing.actions ?? []).map((action) => action.label([mob]));
  expect([
    `${standing.at} ${[...(standing.messages ?? []), ...labels].join(', ')}`,
    ...milestones.slice(1).map(({ mark, title }) => `${mark} ${title}`),
  ]).toEqual(told);
});

it('moves the date on while drying off is late, and adds what else withholds the mob', () => {
  const now = nowIs('8 Jun 09:00');
  const mob = driedOff('Heifers');
  const longer = { treatmentStartDate: halfDay('8 Jun AM'), milkingWithholdingPeriod: 35 };
  const clearBy = (...others: DryCowTreatment[]) => {
    const { milestones = [] } = dryCowPage(mob, getAnimalIdToEstimatedRtvMap([mob, ...others], now), now);
    return milestones.find(({ title }) => title === 'Estimated Milk Clear By')?.lines;
  };
  expect(clearBy()).toEqual(['Wednesday 12 Jun 2024 PM']);
  expect(clearBy(driedOff('Heifers', { ...longer, externalGUID: 'longer' }))).toEqual([
    'Saturday 13 Jul 2024 PM',
    'Adjusted for Multiple Treatments',
  ]);
});

it('withholds a mob again that somebody has cleared while its period was made longer', async () => {
  const app = await AnsweredApp.open(nowIs('12 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const mob = driedOff('Heifers', withheld);
  const form = app.openForm(dryCowForm, mob);
  await farmService.save('dryCowTreatments', asNew({ ...mob, ...cleared }));
  form.answer({ milkingWithholdingPeriod: 40 });
  await form.save();
  const [stored] = await farmService.load('dryCowTreatments');
  expect(stored).toMatchObject({ ...withheld, milkingWithholdingPeriod: 40, clearedDate: null });
});

it('proposes when treatment ended and since when milk has been clear, to the half-day', async () => {
  const now = nowIs('12 Jun 16:30');
  const app = await AnsweredApp.open(now);
  const farmService = TestBed.inject(FarmService);
  const mob = driedOff('Heifers');
  await farmService.save('dryCowTreatments', asNew(structuredClone(mob)));
  app.server.offline = true;
  app.yes({ timestamp: halfDay('3 Jun PM') });
  const [completed] = (await app.run(completeDryCows, mob))!;
  app.yes({ timestamp: halfDay('8 Jun AM') });
  await app.run(clearDryCows, completed);
  expect(app.asked.map(({ params }) => params)).toMatchObject([
    { dateString: '2024-06-03', selectedAmPm: 'am', minDate: halfDay('3 Jun AM') },
    { dateString: '2024-06-08', selectedAmPm: 'am', minDate: halfDay('3 Jun PM') },
  ]);
  const [{ status, lastTreatmentDate, clearedDate, returnedToVATDate }] =
    await farmService.load('dryCowTreatments');
  expect(status).toBe('Cleared');
  expect([lastTreatmentDate, clearedDate, returnedToVATDate].map(halfDayText)).toEqual([
    '3 Jun PM',
    '8 Jun AM',
    undefined,
  ]);
});

it.each<[boolean, Partial<DryCowTreatment>]>([
  [false, {}],
  [false, { drug: {} }],
  [true, { drug: { name: 'Drysecure' } }],
  [true, { teatSealant: 'Sealtight' }],
  [false, { drug: { name: 'Drysecure' }, teatSealant: 'Other', otherTeatSealantDetail: ' ' }],
  [true, { drug: { name: 'Other' }, otherDrugDetail: 'From the vet' }],
])('can be saved: %s, with %j', (canBe, products) => {
  const periods = { milkingWithholdingPeriod: 35, onceCalvedMilkingWithholdingPeriod: 0 };
  expect(isDryCowComplete({ ...periods, meatWithholdingPeriod: 10, ...products })).toBe(canBe);
  expect(isDryCowComplete({ ...periods, ...products })).toBe(false);
});
