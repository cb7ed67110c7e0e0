/*
 * Opens the pages of the page table that need no sample and are not listed as settings of a farm,
 * all in one running app, then switches the farm. The pages that showed the first farm's name must
 * be the ones that show the second's afterwards.
 */
import { inject, Injector } from '@angular/core';

import { type WayTo } from '@/navigation/way-to';
import { FarmService } from '@/server/farm-data/farm.service';
import { pageTable } from '@/shell/page-table';

import { pageSamples } from './development/page-samples';
import { farmTime } from './farm-time';
import { type Screen } from './season/screen';
import { startSampleApp } from './season/test-app';

/** What is entered there belongs to the farm for which the page was opened. */
const settingsOfFarm = ['ImportSettingsPage', 'NotificationSettingsPage'];

it('names the farm with which the app goes on, on each open page that leads on to its records', async () => {
  const app = await startSampleApp(() => farmTime('2026-10-14 08:00'));
  const samples: object = pageSamples(app.run(() => inject(Injector)));
  const open = new Map<string, Screen>();
  for (const name of Object.keys(pageTable)) {
    if (name in samples || settingsOfFarm.includes(name)) continue;
    open.set(name, await app.open([name, {}] as unknown as WayTo));
  }
  // Reads the text of the open pages anew at each call, so the same map serves before and after
  // the switch.
  const naming = (farm: string) =>
    [...open].flatMap(([name, { element }]) => (element.textContent.includes(farm) ? name : []));

  const before = naming('10234 Totara Flat');
  // Without this, two empty lists would also be equal and pass the test.
  expect(before).toContain('RecordPage');
  await app.get(FarmService).selectFarmById(10871);
  await app.settle();
  expect(naming('10871 Kahu Terrace')).toEqual(before);
  app.end();
}, 60_000);
