/*
 * Tests how the name of a mob is treated on its way from the form into the store. One test saves
 * padded names through five form definitions, and the other types into three rendered pages.
 * Together they show that spaces are cut off on saving while the field keeps what was typed.
 */
import { TestBed } from '@angular/core/testing';

import { feedEntry } from '@/features/feeds/feed-entry';
import { dryCowEntry } from '@/features/mobs/dry-cows';
import { drenchEntry } from '@/features/mobs/drenches';
import { teatSalveEntry } from '@/features/mobs/teat-salves';
import { vaccineEntry } from '@/features/mobs/vaccines';
import { NavigationStack } from '@/navigation/navigation-stack';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { button, field, type } from '@/testing/fields';
import { grazed } from '@/testing/land';
import { drenched, driedOff, nowIs, salved, vaccinated } from '@/testing/treatments';

import { AddDrenchPage } from './add-drench.page';
import { AddDryCowTreatmentPage } from './add-dry-cow-treatment.page';
import { AddVaccinePage } from './add-vaccine.page';

let app: AnsweredApp;
// Awaited before each test, so that `app` is a new one every time.
beforeEach(async () => void (app = await AnsweredApp.open(nowIs('5 Jun 09:00'))));

it('stores the name of a mob without spaces at its ends', async () => {
  const name = ' Herd A ';
  await app.openForm(drenchEntry, drenched(name), true).save();
  await app.openForm(dryCowEntry, driedOff(name), true).save();
  await app.openForm(teatSalveEntry, salved(name), true).save();
  await app.openForm(vaccineEntry, vaccinated(name), true).save();
  const feed = Object.assign(grazed('North', '5 Jun'), { groupMobName: name });
  await app.openForm(feedEntry, feed, true).save();

  // The tuple is marked `as const` to keep the literal list names, from which the result gets its
  // types.
  const stored = await TestBed.inject(FarmService).loadLists([
    ...(['drenchTreatments', 'dryCowTreatments', 'teatSalveTreatments', 'vaccineTreatments'] as const),
    'feedApplications',
  ]);
  // Only the feed list calls the name `groupMobName`, so it is read apart from the rest.
  const { feedApplications, ...mobs } = stored;
  const names = Object.values(mobs).flatMap((treatments) => treatments.map(({ mobName }) => mobName));
  expect([...names, ...feedApplications.map(({ groupMobName }) => groupMobName)]).toEqual(
    Array(5).fill('Herd A'),
  );
});

it.each([AddDrenchPage, AddDryCowTreatmentPage, AddVaccinePage])('takes spaces for no name', async (page) => {
  const nothing = () => undefined;
  // The page is created without being navigated to, so the stack's hooks are silenced.
  Object.assign(TestBed.inject(NavigationStack), { pageOpened: nothing, pageClosed: nothing });
  const fixture = TestBed.createComponent<unknown>(page);
  await fixture.whenStable();
  await type(fixture, 'Group/Mob Name', '  ');
  // Two spaces count as no name, and Next opens only once "Herd A " is typed.
  expect(button(fixture, 'Next').disabled).toBe(true);
  await type(fixture, 'Group/Mob Name', 'Herd A ');
  expect(button(fixture, 'Next').disabled).toBe(false);
  expect(field(fixture, 'Group/Mob Name')!.value).toBe('Herd A ');
});
