/*
 * Runs TreatmentService in an opened test app whose clock is set to 5 Jun 16:30. The tests of the
 * service first store treatments and then pass in the copy that a screen would hold, so what is
 * stored may differ from what is passed. The last test checks needsAge by itself, without storage.
 */
import { TestBed } from '@angular/core/testing';

import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { dose, halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import { needsAge } from './outcome';
import { TreatmentService } from './treatment.service';

beforeEach(async () => void (await AnsweredApp.open(nowIs('5 Jun 16:30'), [])));

const service = () => TestBed.inject(TreatmentService);
const store = (...treatments: ReturnType<typeof treated>[]) =>
  TestBed.inject(FarmService).saveAndSubmitTreatmentBatch(structuredClone(treatments));
/**
 * The day doubles as the GUID, so treatments of different days are separate records of the same
 * cow.
 */
const withheldFrom = (day: string, externalGUID = day) =>
  treated('7', { externalGUID, status: 'Withholding', lastTreatmentDate: halfDay(day) });
const outcome = { outcome: 'Sold', detail: 'Nearly other', date: halfDay('4 Jun AM'), age: null };

// Here a cow is clear two days after her last treatment: 30 May AM gives 1 Jun AM. From 4 Jun AM
// that would be 6 Jun AM, still to come, so 5 Jun AM is proposed. In the third row the first
// treatment is passed, yet the second sets the date.
it.each([
  ['today, when she would be clear later', [withheldFrom('4 Jun AM')], '5 Jun AM'],
  ['the day from which she was clear', [withheldFrom('30 May AM')], '1 Jun AM'],
  ['that of her last treatment', [withheldFrom('30 May AM'), withheldFrom('1 Jun AM')], '3 Jun AM'],
])('proposes that a cow left the herd on %s', async (_, treatments, day) => {
  await store(...treatments);
  expect(halfDayText(await service().loadDefaultOtherOutcomeDate(treatments[0]))).toBe(day);
});

it('records what became of a cow beside the dose that she was given meanwhile', async () => {
  const onScreen = withheldFrom('4 Jun AM');
  // The spread keeps the GUID, so this is the same record with a dose that the screen lacks.
  await store({ ...onScreen, treatmentDoses: [dose('3 Jun AM')] });
  const [saved] = await service().saveOutcome(onScreen, outcome);
  expect(saved).toMatchObject({
    status: 'Sold',
    otherOutcomeDate: halfDay('4 Jun AM'),
    otherOutcomeDetail: null,
    ageOfCowAtDeath: null,
    treatmentDoses: [{ active: true }],
  });
});

it('says so when her treatment has ended since', async () => {
  const onScreen = withheldFrom('30 May AM');
  await store({ ...onScreen, status: 'Completed' });
  await expect(service().saveOutcome(onScreen, outcome)).rejects.toMatchObject({
    userVisibleMessage: 'The treatment of Cow 7 has ended meanwhile: Returned to Vat.',
  });
});

it('asks for the age of cows that died, or may have', () => {
  const outcomes = ['', 'Dried Off', 'Sold', 'Culled', 'Other'];
  expect(outcomes.map(needsAge)).toEqual([false, false, false, true, true]);
});
