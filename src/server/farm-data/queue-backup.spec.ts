/*
 * Saves a treatment offline, deletes the database and starts the app's services anew, to check
 * that the queue comes back from the phone's preferences, is shown and sent, and leaves an empty
 * backup behind.
 */
import { TestBed } from '@angular/core/testing';
import { deleteDB } from 'idb';

import { asNew } from '@/records/merge/edit';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { kindOf } from '@/records/record-lists';
import { startOnPhone } from '@/testing/start-on-phone';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { FarmService } from './farm.service';
import { RecordStore } from './record-store';

it('brings back what was not sent when the phone has cleared the web view’s databases', async () => {
  const phone = await startOnPhone();
  const server = await emptyDevice();
  await signIn();
  server.offline = true;
  const drench = { externalGUID: 'D', active: true, farm: { idFarmLogical: 100 } } as DrenchTreatment;
  await TestBed.inject(FarmService).save('drenchTreatments', asNew(drench));

  await deleteDB('TORV');
  // Services that live on would still have the queue in memory, and the test would pass without
  // the backup.
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({ providers: [server.provide()] });
  await signIn();
  const farmService = TestBed.inject(FarmService);
  expect(await farmService.load('drenchTreatments')).toMatchObject([{ externalGUID: 'D' }]);

  server.offline = false;
  await farmService.submitQueuedRecords();
  const stored = await TestBed.inject(RecordStore).loadRecords(kindOf('drenchTreatments'), 100);
  expect(stored['D']).toMatchObject({ id: 1 });
  // The backup has to be emptied after sending, or the next loss of the database would bring back
  // records that were sent long ago.
  expect([...phone.preferences.values()]).toEqual(['{}']);
});
