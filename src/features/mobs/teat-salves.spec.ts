/*
 * Checks teat salve records from the list through their actions to the form and its conditions.
 * Tests that store something put a record into `FarmService`, act through an `AnsweredApp`, and
 * load the record again to see what was kept. An answer is set with `yes` before the action runs,
 * because the action asks while it runs. Mobs are cloned before they are saved, so that the stored
 * record and the test's object stay apart.
 */
import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { readTab } from '@/testing/record-tabs';
import { halfDay, halfDayText, nowIs, salved } from '@/testing/treatments';

import {
  isReasonComplete,
  isUseComplete,
  reasonNames,
  recordLastUse,
  removeTeatSalve,
  teatSalveForm,
  teatSalveTabs,
} from './teat-salves';

/**
 * Amount and unit together, since either one alone makes the use incomplete.
 */
const inTubes = { amountPerDose: 2, treatmentAmountType: 'Tube(s)' };

it('lists what is in use and what was, by when it was used first', () => {
  const other = { name: 'Other' };
  // Zulu and Alpha share the default start of 3 Jun AM and keep the order given here, as names
  // play no part in the sorting. Alpha has an amount but no unit, so its row shows the drug alone.
  const mobs = [
    salved('b', { ...inTubes, treatmentStartDate: halfDay('4 Jun PM') }),
    salved('Zulu', { drug: other, otherDrugDetail: 'Lanolin', ...inTubes }),
    salved('Alpha', { reasonForUse: other, otherReasonForUse: 'Dust', amountPerDose: 2 }),
    salved('Done', { status: 'Completed', lastTreatmentDate: halfDay('10 Jun PM') }),
  ];
  // Each tab starts with its badge and heading. Only the current mobs are counted, hence 3 and
  // then 0.
  expect(teatSalveTabs(mobs).map(readTab)).toEqual([
    [
      3,
      undefined,
      'Zulu | Sunburn | Lanolin | From 3/6/2024 AM | REMOVE',
      'Alpha | Dust | Softudder | From 3/6/2024 AM | REMOVE',
      'b | Sunburn | 2 tubes of Softudder | From 4/6/2024 PM | REMOVE',
    ],
    [0, undefined, 'Done | Sunburn | Softudder | 3/6/2024 - 10/6/2024 | REMOVE'],
  ]);
});

it('ends with its last use, which may come before the planned first one', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const mob = salved('Heifers', { treatmentStartDate: halfDay('8 Jun AM') });
  await farmService.save('teatSalveTreatments', asNew(structuredClone(mob)));
  // This lies before the planned start of 8 Jun AM, so the start has to move back with it.
  app.yes({ timestamp: halfDay('5 Jun AM') });
  await app.run(recordLastUse, mob);
  // The dialog proposes the current half day, 5 Jun PM. The planned start is still ahead, so the
  // earliest choice is this morning and not 8 Jun.
  expect(app.asked[0].params).toMatchObject({
    modalMessage: 'When was this product last used for Heifers?',
    cancelText: 'No, I want to continue Softudder',
    dateString: '2024-06-05',
    selectedAmPm: 'pm',
    minDate: halfDay('5 Jun AM'),
  });
  const [{ status, treatmentStartDate, lastTreatmentDate }] = await farmService.load('teatSalveTreatments');
  expect([status, halfDayText(treatmentStartDate), halfDayText(lastTreatmentDate)]).toEqual([
    ...['Completed', '5 Jun AM', '5 Jun AM'],
  ]);
  app.yes();
  await app.run(removeTeatSalve, mob);
  expect(await farmService.load('teatSalveTreatments')).toEqual([]);
});

it('was first used no later than last, also when it ends while its form is open', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const mob = salved('Heifers');
  // The form opens before the ended record is stored, so it starts from a mob without a last use.
  // The end can reach it only when saving.
  const form = app.openForm(teatSalveForm, mob);
  const ended = { status: 'Completed', lastTreatmentDate: halfDay('5 Jun AM') };
  await farmService.save('teatSalveTreatments', asNew({ ...structuredClone(mob), ...ended }));
  // Half a day after the last use, so saving has to pull the start back to 5 Jun AM.
  form.answer({ treatmentStartDate: halfDay('5 Jun PM') });
  await form.save();
  const [{ treatmentStartDate }] = await farmService.load('teatSalveTreatments');
  expect(halfDayText(treatmentStartDate)).toBe('5 Jun AM');
});

it('forgets an amount that was emptied', async () => {
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
  const farmService = TestBed.inject(FarmService);
  const mob = salved('Heifers', { amountPerDose: 3 });
  await farmService.save('teatSalveTreatments', asNew(structuredClone(mob)));
  const form = app.openForm(teatSalveForm, mob);
  // The emptied field has to overwrite the stored 3, not pass for a question left unanswered.
  form.answer({ amountPerDose: null });
  await form.save();
  expect((await farmService.load('teatSalveTreatments'))[0].amountPerDose).toBeNull();
});

// Spaces alone count as no answer, both for the name and for the description that "Other"
// requires.
it.each<[boolean, Partial<TeatSalveTreatment>]>([
  [true, { mobName: 'Heifers', reasonForUse: { name: 'Sunburn' } }],
  [false, { mobName: '  ', reasonForUse: { name: 'Sunburn' } }],
  [false, { mobName: 'Heifers' }],
  [false, { mobName: 'Heifers', reasonForUse: { name: 'Other' }, otherReasonForUse: ' ' }],
  [true, { mobName: 'Heifers', reasonForUse: { name: 'Other' }, otherReasonForUse: 'Dust' }],
])('goes on from the first step: %s, with %j', (goesOn, answers) => {
  expect(isReasonComplete(answers)).toBe(goesOn);
});

// Each case starts from the drug Softudder unless it sets another. An amount of 0 counts as none:
// it passes without a unit and fails with one. 'drops' fails because it is not among the known
// units.
it.each<[boolean, Partial<TeatSalveTreatment>]>([
  [true, {}],
  [true, { amountPerDose: 0 }],
  [true, inTubes],
  [false, { ...inTubes, amountPerDose: null }],
  [false, { ...inTubes, amountPerDose: 0 }],
  [false, { amountPerDose: 2 }],
  [false, { amountPerDose: 2, treatmentAmountType: 'drops' }],
  [false, { drug: { name: 'Other' }, otherDrugDetail: '' }],
  [false, { drug: {} }],
])('can be saved: %s, with %j', (canBe, answers) => {
  expect(isUseComplete({ drug: { name: 'Softudder' }, ...answers })).toBe(canBe);
});

it('offers "Other" after all other reasons', () => {
  // A plain sort would put 'chapped' last for its small letter, and the alphabet would put 'Other'
  // before 'Sunburn'. Both have to come out differently.
  const reasons = ['Other', 'Sunburn', 'chapped', 'Zoster'].map((name) => ({ name }));
  expect(reasonNames(reasons)).toEqual(['chapped', 'Sunburn', 'Zoster', 'Other']);
});
