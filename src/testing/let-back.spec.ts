/*
 * Checks that a record which arrives while a question about the vat is open counts in what is then
 * saved. A case stores a treatment, has the question answered while a second record is stored, and
 * runs the action. It then reads the treatment back and compares its state, together with the
 * messages shown, with one expected text. The app is opened anew for each test, whereas the sample
 * treatments are built once and shared.
 */
import { TestBed } from '@angular/core/testing';

import { completeDrench, returnDrenched } from '@/features/mobs/drenches';
import { clearDryCows } from '@/features/mobs/dry-cows';
import { giveVaccine } from '@/features/mobs/vaccines';
import { returnToVat } from '@/features/treatments/treatment-actions';
import { AnimalTreatment } from '@/records/animal-treatment';
import { DrenchTreatment } from '@/records/drench-treatment';
import { DryCowTreatment } from '@/records/dry-cow-treatment';
import { type HerdTreatment } from '@/records/herd-treatments/herd-treatment';
import { asNew } from '@/records/merge/edit';
import { type RecordListName } from '@/records/record-lists';
import { VaccineTreatment } from '@/records/vaccine-treatment';
import { FarmService } from '@/server/farm-data/farm.service';

import { AnsweredApp } from './answered-app';
import { dose, drenched, driedOff, halfDay, halfDayText, nowIs, treated, vaccinated } from './treatments';

/**
 * Finds the list for a treatment by its class. A class that is missing here makes `listOf` return
 * undefined in spite of its type, so a new kind of treatment has to be added first.
 */
const lists = new Map<unknown, RecordListName>([
  [AnimalTreatment, 'animalTreatments'],
  [DrenchTreatment, 'drenchTreatments'],
  [DryCowTreatment, 'dryCowTreatments'],
  [VaccineTreatment, 'vaccineTreatments'],
]);
const listOf = (treatment: HerdTreatment) => lists.get(treatment.constructor)!;
const save = (treatment: HerdTreatment) =>
  TestBed.inject(FarmService).save(listOf(treatment), asNew({ ...treatment }));
/**
 * Reads the stored record again, since the object in the test doesn't tell what was saved. The
 * result is like "Completed 8 Jun AM", or just "Withholding" if there is no date yet.
 */
async function becameOf(treatment: HerdTreatment): Promise<string> {
  const [stored] = await TestBed.inject(FarmService).loadAgain(listOf(treatment), [treatment]);
  return [stored.status, halfDayText(stored.returnedToVATDate ?? stored.clearedDate)].join(' ').trim();
}

let app: AnsweredApp;
beforeEach(async () => {
  app = await AnsweredApp.open(nowIs('12 Jun 16:30'));
});

/** Clear since 5 June PM; those that were dried off, since 7 June PM. */
const clear = { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') };
const cow = treated('7', clear);
const drench = drenched('Colts', clear);
/**
 * Without a withholding period, so this drench by itself gives no reason to keep the mob out.
 */
const harmless = drenched('Colts', { milkingWithholdingPeriod: 0 });
const driedMob = driedOff('Colts', clear);
const vaccine = vaccinated('Colts');
const returnCow = () => app.run(returnToVat, cow);
const returnMob = () => app.run(returnDrenched, drench);
const clearMob = () => app.run(clearDryCows, driedMob);

/**
 * The id of its own makes this a second record beside the first. Milk is clear five half-days
 * after the last treatment, so 11 June AM leads to 13 June PM. For a mob that was dried off it
 * takes nine, which leads to 15 June PM.
 */
const another = (last: string) => ({
  ...{ status: 'Withholding', externalGUID: 'another' },
  lastTreatmentDate: halfDay(last),
});
const again = another('11 Jun AM');
/**
 * Lists animal 7 as well, so it concerns both the mob and Cow 7.
 */
const drenchedAgain = drenched('Colts', { ...again, animals: [{ animalCode: 7 }] });
/**
 * No other id here: the same treatment comes back with a longer period, which moves the clear time
 * from 5 to 13 June PM.
 */
const longer = { ...clear, milkingWithholdingPeriod: 20 };
const tomorrow = { externalGUID: 'another', treatmentStartDate: halfDay('13 Jun AM') };

// The answer is 8 June AM, so what matters is whether the arriving record is clear by then. Clear
// since 9 June PM, the cow stays; clear since 7 June PM, she returns. A treatment that only starts
// tomorrow, or one of another mob, holds nobody back. The last column joins the stored state and
// any message. In the vaccine case the vaccination is completed even though the mob's milk is not
// clear yet.
it.each<[string, HerdTreatment, () => Promise<unknown>, HerdTreatment, string]>([
  ['she is treated again', cow, returnCow, treated('7', again), 'Withholding, Cow 7: 13 Jun PM'],
  ['she is drenched with her mob', cow, returnCow, drenchedAgain, 'Withholding, Cow 7: 13 Jun PM'],
  ['her period is longer', cow, returnCow, treated('7', longer), 'Withholding, Cow 7: 13 Jun PM'],
  ['clear since 9 June', cow, returnCow, treated('7', another('7 Jun AM')), 'Withholding, Cow 7: 9 Jun PM'],
  ['clear since 7 June', cow, returnCow, treated('7', another('5 Jun AM')), 'Completed 8 Jun AM'],
  ['she is to be treated tomorrow', cow, returnCow, treated('7', tomorrow), 'Completed 8 Jun AM'],
  ['a mob is drenched again', drench, returnMob, drenchedAgain, 'Withholding, "Colts": 13 Jun PM'],
  ['a mob is dried off', drench, returnMob, driedOff('Colts', again), 'Withholding, "Colts": 15 Jun PM'],
  ['another mob is dried off', drench, returnMob, driedOff('Bulls', again), 'Completed 8 Jun AM'],
  ['dry cows are drenched', driedMob, clearMob, drenchedAgain, 'Withholding, "Colts": 13 Jun PM'],
  ['others are drenched', driedMob, clearMob, drenched('Bulls', again), 'Cleared 8 Jun AM'],
  [
    ...(['a mob returns with its last dose', harmless, () => app.run(completeDrench, harmless)] as const),
    ...([drenchedAgain, 'Withholding, "Colts": 13 Jun PM'] as const),
  ],
  [
    ...(['a mob returns with its vaccine', vaccine, () => app.run(giveVaccine, vaccine)] as const),
    ...([drenchedAgain, 'Completed 12 Jun AM, "Colts": 13 Jun PM'] as const),
  ],
])('heeds what arrives during a question about the vat: %s', async (_, treatment, tap, arrived, becomes) => {
  await save(treatment);
  // One answer for all actions: those that return a herd use the time, those that give a dose use
  // the dosage.
  app.yes({ timestamp: halfDay('8 Jun AM'), dosage: dose('12 Jun AM') }, () => save(arrived));
  await tap();
  // Shortens a message to whom and when, as in "Cow 7: 13 Jun PM". The three dots skip the
  // weekday.
  const told = app.told.map((text) =>
    text?.replace(/.* of (.*) is .* from ... (.*) 2024 (.M),.*/, '$1: $2 $3'),
  );
  expect([await becameOf(treatment), ...told].join(', ')).toBe(becomes);
});

// One question covers all three cows. The news about Cow 8 holds back her alone, and the only
// message is about her.
it('returns the others of a group', async () => {
  const group = ['7', '8', '9'].map((name) => treated(name, clear));
  for (const one of group) await save(one);
  app.yes({ timestamp: halfDay('8 Jun AM') }, () => save(treated('8', again)));
  await app.run(returnToVat, ...group);
  expect(await Promise.all(group.map(becameOf))).toEqual([
    'Completed 8 Jun AM',
    'Withholding',
    'Completed 8 Jun AM',
  ]);
  expect(app.told).toEqual([
    'The milk of Cow 8 is only clear from Thu 13 Jun 2024 PM, as has been recorded meanwhile.',
  ]);
});
