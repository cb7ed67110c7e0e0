/*
 * Checks vaccinated mobs in the list, on their page and in the diary, first alone and then
 * together with other treatments that withhold milk. A single dose completes a vaccine treatment,
 * but the mob is back only when nothing else withholds it. The time is fixed with `nowIs`, since
 * due dates and estimates depend on it. Tests that store a dose run the action in an `AnsweredApp`
 * and load the record again.
 */
import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { vaccines as diary } from '@/features/diary/kinds/mobs';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import { type VaccineTreatment } from '@/records/vaccine-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { readTab } from '@/testing/record-tabs';
import { dose, drenched, driedOff, halfDay, halfDayText, nowIs, vaccinated } from '@/testing/treatments';

import { giveVaccine, vaccinePage, vaccineTabs } from './vaccines';

it('lists which mobs are due, and those that had their dose by when they had it', () => {
  const planned = (mob: string, start: string, but = {}) =>
    vaccinated(mob, { treatmentStartDate: halfDay(start), ...but });
  const had = (mob: string, date: string) =>
    vaccinated(mob, { status: 'Completed', returnedToVATDate: halfDay(date) });
  // The numbered names show that sorting goes by number: 3 comes before 12, and 7 before 20.
  // Nobody has zero doses and appears in neither tab, while a mob without a number of doses is
  // still listed as due.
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
  // At noon the dose of 3 Jun AM is overdue and that of 3 Jun PM is still due, so both belong to
  // today. The badge counts these three, not the upcoming ones. The two empty lists are the
  // drenches and dry cow treatments.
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
  // The dose was planned for 3 Jun AM. Counting from then would put the return in the past, so the
  // estimate is the current half day, 5 Jun PM.
  const { milestones = [] } = vaccinePage(vaccinated('Heifers'), [], nowIs('5 Jun 16:30'));
  expect(milestones.map(({ title, lines }) => [title, ...lines].join(': '))).toEqual([
    'Start Treatment: Monday 3 Jun 2024 AM',
    'Dose Due: Monday 3 Jun 2024 AM',
    'Estimated Return to Vat: Wednesday 5 Jun 2024 PM',
  ]);
});

// Each case gives the expected stage, messages, action labels and milestones in this order, with
// 'EDIT' at the end if the record can be edited. Stage 2 is past the last one.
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
  // The first line of a milestone is its date, which is skipped here so that only titles and notes
  // are compared.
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
  // Planned two days ahead. The dose given on 5 Jun AM has to pull the start back, as no treatment
  // begins after its first dose.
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
  // The same mob is passed again although the stored record already has its dose. The second dose
  // is added to the first: the last treatment and the return move on to 5 Jun PM, while the start
  // stays at 5 Jun AM.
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

describe('While another treatment withholds the mob', () => {
  // A treatment that had its last dose at the given half day and still withholds milk.
  const ended = (last: string, but = {}) => ({
    status: 'Withholding',
    lastTreatmentDate: halfDay(last),
    ...but,
  });
  // The small letter is deliberate: this drench must still count for the vaccinated 'Colts'. Its
  // last dose on 2 Jun AM withholds milk until 4 Jun PM.
  const yesterday = drenched('colts', ended('2 Jun AM'));
  // Its start has passed without a dose. On 8 Jun the return is therefore still estimated ahead,
  // for 12 Jun PM.
  const late = drenched('Colts', { treatmentStartDate: halfDay('2 Jun AM') });
  // Begins on 4 Jun AM, after the vaccine's own return on 3 Jun AM. Alone it leaves that return as
  // it was, because the mob was back in between. Together with `yesterday`, which lasts until 4
  // Jun PM, there is no gap, and the return moves to 6 Jun PM.
  const next = drenched('Colts', ended('4 Jun AM', { treatmentStartDate: halfDay('4 Jun AM') }));

  // The vaccine's own return is 3 Jun AM in every case. The other treatments decide whether the
  // mob is shown as back, and from when.
  it.each<[string, string, MobTreatment[], string]>([
    ['drenched yesterday', '3 Jun 08:00', [yesterday], 'Estimated Return to Vat: 4 Jun 2024 PM'],
    ['clear since then', '4 Jun 12:00', [yesterday], 'Returned to Vat: 4 Jun 2024 PM'],
    [
      'returned since',
      '9 Jun 08:00',
      [{ ...yesterday, status: 'Completed' }],
      'Returned to Vat: 4 Jun 2024 PM',
    ],
    ['drenched again before', '5 Jun 08:00', [next, yesterday], 'Estimated Return to Vat: 6 Jun 2024 PM'],
    ['drenched afterwards', '5 Jun 08:00', [next], 'Returned to Vat: 3 Jun 2024 AM'],
    ['not drenched yet', '8 Jun 08:00', [late], 'Estimated Return to Vat: 12 Jun 2024 PM'],
    [
      'dried off',
      '3 Jun 08:00',
      [driedOff('Colts', ended('3 Jun AM'))],
      'Estimated Return to Vat: 7 Jun 2024 PM',
    ],
    [
      'not the drenched one',
      '3 Jun 08:00',
      [drenched('Bulls', ended('2 Jun AM'))],
      'Returned to Vat: 3 Jun 2024 AM',
    ],
  ])('no screen says that it is back: %s', (_, at, others, told) => {
    const now = nowIs(at);
    const had = { status: 'Completed', returnedToVATDate: halfDay('3 Jun AM'), lastUpdatedDate: now.time };
    const vaccine = vaccinated('Colts', had);
    const { standing, milestones = [] } = vaccinePage(vaccine, others, now);
    const [text, date] = told.split(': ');
    // The vaccine record is 'Completed' throughout, yet its page stays at stage 1 while another
    // treatment withholds the mob.
    expect(standing).toMatchObject({ at: text === 'Returned to Vat' ? 2 : 1, messages: [told] });
    expect(milestones.at(-1)).toMatchObject({ title: text, lines: [expect.stringContaining(date)] });
    const drenchTreatments = others as DrenchTreatment[];
    // The second tab lists the mob even while it is withheld, so the row's text has to tell the
    // difference. The three dots stand for the weekday.
    expect(readTab(vaccineTabs([[vaccine], drenchTreatments, []], now)[1]).at(-1)).toMatch(
      new RegExp(`^Colts \\| ${text} \\| ... ${date} `),
    );
    // The diary works out its status separately from page and list, and must come to the same
    // text.
    expect(diary.timeline!.status!(vaccine, now, { drenchTreatments, dryCowTreatments: [] })).toBe(text);
  });

  it('the dose is just a dose, and stored as ever', async () => {
    const now = nowIs('3 Jun 08:00');
    const app = await AnsweredApp.open(now);
    const vaccine = vaccinated('Colts');
    const farmService = TestBed.inject(FarmService);
    await farmService.save('vaccineTreatments', asNew({ ...vaccine }));
    await farmService.save('drenchTreatments', asNew({ ...yesterday }));
    // The action comes from the page because it depends on the other treatments: while the drench
    // withholds the mob, the page offers a plain dose without a return.
    const [give] = vaccinePage(vaccine, [yesterday], now).standing.actions!;
    expect(give.label([vaccine])).toBe('Give 1st Dose');
    app.yes({ dosage: dose('3 Jun AM') });
    await app.run(give, vaccine);
    expect(app.asked[0].params.doseButtonText).toBe('1st Dose');
    // The stored return is still the half day of the dose. The longer withholding is worked out
    // when the record is shown, so a later change to the drench needs no change here.
    expect(await farmService.load('vaccineTreatments')).toMatchObject([
      { status: 'Completed', lastTreatmentDate: halfDay('3 Jun AM'), returnedToVATDate: halfDay('3 Jun AM') },
    ]);
    expect(app.told).toEqual([]);
  });
});
