/*
 * Checks that the to-do list is the same whether the diary loads only open records or all of them.
 * The first test compares the two for 100 generated herds that it puts into the record store, the
 * second for a farm of the dev server at 14 points in time. Both compare through `readTwice`, and
 * both must set the shared `now` before they load anything.
 */
import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { type Now, nowAt } from '@/core/dates/time';
import { AppVersionService } from '@/core/device/app-version.service';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { kindOf } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { RecordStore } from '@/server/farm-data/record-store';
import { LogonService } from '@/server/session/logon.service';
import { FakeServer } from '@/testing/fake-server';
import { randomHerd } from '@/testing/random-herd';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { createRecordServer } from '../../../dev-server/record-server.ts';
import { DiaryService } from './diary.service';

let now: Now;
/**
 * Reads the variable at each call, so assigning `now` moves the time for services that already
 * exist.
 */
const clock = { provide: Clock, useValue: { now: () => now, time: () => now.time } };

/** What is to be done, by the records that are open and by all that the farm has. */
async function readTwice() {
  const diary = TestBed.inject(DiaryService);
  return [(await diary.loadDiary()).todos, (await diary.loadDiary(true)).todos];
}

it('knows which names are of one cow from records that are done with', async () => {
  await emptyDevice();
  TestBed.configureTestingModule({ providers: [clock] });
  await signIn();
  const kind = kindOf('animalTreatments');
  for (let herd = 0; herd < 100; herd++) {
    const { treatments, ...moment } = randomHerd(`herd ${herd}`);
    now = moment.now;
    // Gives each treatment a completed twin of the same cow under a new GUID. The twins are done
    // with, but the names in the to-do list must come out as if they had been read.
    const again = treatments.map((cow): AnimalTreatment => ({
      ...cow,
      externalGUID: crypto.randomUUID(),
      status: 'Completed',
    }));
    // A record that doesn't say whether it was removed is there.
    const active = herd % 2 ? true : undefined;
    const records = Object.fromEntries(
      [...treatments, ...again].map((cow) => [cow.externalGUID, { ...cow, active } as AnimalTreatment]),
    );
    await TestBed.inject(RecordStore).storeDownload(kind, 100, records, 'FULL', 0);

    const [open, all] = await readTwice();
    expect(open, `herd ${herd}`).toEqual(all);
    // If `loadOpen` returned everything, the two lists would be equal without proving anything.
    const { length } = await TestBed.inject(FarmService).loadOpen('animalTreatments');
    expect(length).toBeLessThan(treatments.length + again.length);
  }
}, 180_000);

it('leaves out nothing that is to be done on a farm with records of all kinds', async () => {
  now = nowAt(Date.now());
  await emptyDevice(new FakeServer(createRecordServer()));
  TestBed.configureTestingModule({ providers: [clock] });
  await TestBed.inject(AppVersionService).initialize();
  await TestBed.inject(LogonService).logon('aroha', 'totara');
  for (let day = 0; day < 14; day++) {
    const [open, all] = await readTwice();
    // Two empty lists would be equal too, so there must be something to do.
    expect(open.today.length).toBeGreaterThan(5);
    expect(open).toEqual(all);
    // Steps of 30 hours change the time of day as well as the date: from 9:00 to 15:00, 21:00,
    // 3:00 and, five days on, 9:00 again.
    now = nowAt(now.time + 30 * 3_600_000);
  }
});
