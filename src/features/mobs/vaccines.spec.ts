import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type VaccineTreatment } from '@/records/vaccine-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { readTab } from '@/testing/record-tabs';
import { dose, halfDay, halfDayText, nowIs, vaccinated } from '@/testing/treatments';

import { giveVaccine, vaccinePage, vaccineTabs } from './vaccines';

it('lists which mobs are due, and those that had their dose by when they had it', () => {
  const planned = (mob: string, start: string, but = {}) =>
    vaccinated(mob, { treatmentStartDate: halfDay(start), ...but });
  const had = (mob: string, date: string) =>
    vaccinated(mob, { status: 'Completed', returnedToVATDate: halfDay(date) });
  const vaccines = [
    planned('12', '3 Jun PM'),
    planned('3', '3 Jun PM'),
    planned('Heifers', '3 Jun AM', { drug: { name: 'Other' }, otherDrugDetail: 'Seaweed' }),
    planned('Bulls', '4 Jun PM', { amountPerDose: 2, treatmentAmountType: 'Tube(s)' }),
    planned('Nobody', '3 Jun AM', { numberOfDoses: 0 }),
    planned('No number', '5 Jun PM', { numberOfDoses: undefined }),
    had('20', '1 May AM'),
    had('7', '1 May AM'),
    had('Colts', '2 May AM'),
  ];
  expect(vaccineTabs([vaccines, [], []], nowIs('3 Jun 12:00')).map(readTab)).toEqual([
    [
      3,
      'Today',
      'Heifers | 2 ml Seaweed | Dose Overdue | REMOVE, Give Dose & Return',
      '3 | 2 ml Leptoward | Due PM | REMOVE, Give Dose & Return',
      '12 | 2 ml Leptoward | Due PM | REMOVE, Give Dose & Return',
      'Upcoming',
      'Bulls | 2 tubes Leptoward | Due Tomorrow PM | REMOVE, Give Dose & Return',
      'No number | 2 ml Leptoward | Due Wed 5 Jun 2024 PM | REMOVE, Give Dose & Return',
    ],
    [
      0,
      undefined,
      'Colts | Returned to Vat | Thu 2 May 2024 AM | REMOVE',
      '7 | Returned to Vat | Wed 1 May 2024 AM | REMOVE',
      '20 | Returned to Vat | Wed 1 May 2024 AM | REMOVE',
    ],
  ]);
});

it('estimates the return of a mob by its late dose, which counts as given now', () => {
  const { milestones = [] } = vaccinePage(vaccinated('Heifers'), [], nowIs('5 Jun 16:30'));
  expect(milestones.map(({ title, lines }) => [title, ...lines].join(': '))).toEqual([
    'Start Treatment: Monday 3 Jun 2024 AM',
    'Dose Due: Monday 3 Jun 2024 AM',
    'Estimated Return to Vat: Wednesday 5 Jun 2024 PM',
  ]);
});

it.each<[string, Partial<VaccineTreatment>, string[]]>([
  [
    'awaits its dose',
    {},
    ['0', 'Give Dose & Return', 'Start Treatment', 'Dose Due', 'Estimated Return to Vat', 'EDIT'],
  ],
  [
    'had it',
    {
      status: 'Completed',
      returnedToVATDate: halfDay('4 Jun PM'),
      treatmentDoses: [dose('4 Jun PM', { notes: 'Two ran off', administeredBy: 'Sam' })],
    },
    [
      ...['2', 'Returned to Vat: 4 Jun 2024 PM', 'Start Treatment'],
      ...['Dose, Two ran off, Administered by Sam', 'Returned to Vat'],
    ],
  ],
])('shows a mob that %s', (_, but, told) => {
  const vaccine = vaccinated('Heifers', but);
  const { standing, milestones = [] } = vaccinePage(vaccine, [], nowIs('5 Jun 08:00'));
  expect([
    ...[String(standing.at), ...(standing.messages ?? [])],
    ...(standing.actions ?? []).map((action) => action.label([vaccine])),
    ...milestones.map(({ title, lines: [, ...others] }) => [title, ...others].join(', ')),
    ...(standing.editedOn ? ['EDIT'] : []),
  ]).toEqual(told);
});

it('is done with its dose, given earlier than planned, and keeps another that somebody gave unknowingly', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const vaccine = vaccinated('Heifers', { treatmentStartDate: halfDay('7 Jun AM') });
  await farmService.save('vaccineTreatments', asNew(structuredClone(vaccine)));
  app.yes({ dosage: dose('5 Jun AM') });
  await app.run(giveVaccine, vaccine);
  expect(app.asked[0].params).toMatchObject({
    doseButtonText: 'Dose & Return',
    minDate: halfDay('5 Jun AM'),
  });

  // Somebody had her list open since before.
  app.yes({ dosage: dose('5 Jun PM') });
  await app.run(giveVaccine, vaccine);
  const [stored] = await farmService.load('vaccineTreatments');
  const { status, treatmentDoses, treatmentStartDate, lastTreatmentDate, returnedToVATDate } = stored;
  expect([status, treatmentDoses.length]).toEqual(['Completed', 2]);
  expect([treatmentStartDate, lastTreatmentDate, returnedToVATDate].map(halfDayText)).toEqual([
    '5 Jun AM',
    '5 Jun PM',
    '5 Jun PM',
  ]);
  expect(app.news).toEqual([]);
});
