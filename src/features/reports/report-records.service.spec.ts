/*
 * Checks when kept lists are reused and when they are dropped, by watching the names that reach
 * `loadLists`. No names means that all lists were still there.
 */
import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { FarmService } from '@/server/farm-data/farm.service';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { treated } from '@/testing/treatments';

import { ReportRecordsService } from './report-records.service';

it('reads a list once for all reports, until something has changed', async () => {
  await emptyDevice();
  await signIn();
  const farmService = TestBed.inject(FarmService);
  const loadLists = vi.spyOn(farmService, 'loadLists');
  const reports = TestBed.inject(ReportRecordsService);
  await farmService.save('animalTreatments', asNew(treated('7')));
  const landing = await reports.load(['animalTreatments', 'sickAndDiseased']);
  // `toBe` asks for the very same array, not an equal one. `landing` still holds it, so the weak
  // reference can't have lost it.
  expect((await reports.load(['animalTreatments'])).animalTreatments).toBe(landing.animalTreatments);
  expect(loadLists).toHaveBeenLastCalledWith([]);

  // The save comes while this load is pending, so its list mustn't be kept, and the last load has
  // to ask for it again.
  const late = reports.load(['drenchTreatments']);
  await farmService.save('animalTreatments', asNew(treated('8')));
  await late;
  expect((await reports.load(['animalTreatments'])).animalTreatments).toHaveLength(2);
  await reports.load(['drenchTreatments']);
  expect(loadLists).toHaveBeenLastCalledWith(['drenchTreatments']);
});
