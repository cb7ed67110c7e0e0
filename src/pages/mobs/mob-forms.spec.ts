/*
 * Tests the forms for mob treatments, from typing a name to what ends up in the store. Each test
 * starts with a fresh answered app whose clock stands at 5 June, 09:00. Some tests save through
 * the form definitions alone, others render a page with `openPage` and work its fields. Where a
 * field leads to a picker page, `pick` replaces the navigation and supplies the answer.
 */
import { type Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { feedForm } from '@/features/feeds/feed-form';
import { dryCowForm } from '@/features/mobs/dry-cows';
import { drenchForm } from '@/features/mobs/drenches';
import { teatSalveForm } from '@/features/mobs/teat-salves';
import { vaccineForm } from '@/features/mobs/vaccines';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { asNew } from '@/records/merge/edit';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { button, field, tap, type } from '@/testing/fields';
import { grazed } from '@/testing/land';
import { drenched, driedOff, halfDay, nowIs, salved, vaccinated } from '@/testing/treatments';

import { AddDrenchPage } from './add-drench.page';
import { AddDryCowTreatmentPage } from './add-dry-cow-treatment.page';
import { AddTeatSalveTreatmentPage } from './add-teat-salve-treatment.page';
import { AddVaccinePage } from './add-vaccine.page';

let app: AnsweredApp;
// `void` keeps the hook from returning the app, since Vitest treats a function returned from
// `beforeEach` as a teardown.
beforeEach(async () => void (app = await AnsweredApp.open(nowIs('5 Jun 09:00'))));

/**
 * Creates a page outside the navigation stack, whose open and close hooks are replaced by empty
 * functions first. Inputs can still be set before the first `whenStable`.
 */
function openPage<P>(page: Type<P>): ComponentFixture<P> {
  const nothing = () => undefined;
  Object.assign(TestBed.inject(NavigationStack), { pageOpened: nothing, pageClosed: nothing });
  return TestBed.createComponent(page);
}

it('stores the name of a mob without spaces at its ends', async () => {
  const name = ' Herd A ';
  await app.openForm(drenchForm, drenched(name), true).save();
  await app.openForm(dryCowForm, driedOff(name), true).save();
  await app.openForm(teatSalveForm, salved(name), true).save();
  await app.openForm(vaccineForm, vaccinated(name), true).save();
  const feed = Object.assign(grazed('North', '5 Jun'), { groupMobName: name });
  await app.openForm(feedForm, feed, true).save();

  const stored = await TestBed.inject(FarmService).loadLists([
    ...(['drenchTreatments', 'dryCowTreatments', 'teatSalveTreatments', 'vaccineTreatments'] as const),
    'feedApplications',
  ]);
  // Feed applications are split off because they keep the name in `groupMobName`, while the four
  // treatment lists use `mobName`.
  const { feedApplications, ...mobs } = stored;
  const names = Object.values(mobs).flatMap((treatments) => treatments.map(({ mobName }) => mobName));
  // Five saves must give five trimmed names, so a record that is missing or stored twice fails the
  // test too.
  expect([...names, ...feedApplications.map(({ groupMobName }) => groupMobName)]).toEqual(
    Array(5).fill('Herd A'),
  );
});

// Trimming happens on saving, not while typing: the field still shows "Herd A " with its last
// space, yet spaces alone keep Next disabled.
it.each([AddDrenchPage, AddDryCowTreatmentPage, AddVaccinePage])('takes spaces for no name', async (page) => {
  const fixture = openPage<unknown>(page);
  await fixture.whenStable();
  await type(fixture, 'Group/Mob Name', '  ');
  expect(button(fixture, 'Next').ariaDisabled).toBe('true');
  await type(fixture, 'Group/Mob Name', 'Herd A ');
  expect(button(fixture, 'Next').ariaDisabled).toBeNull();
  expect(field(fixture, 'Group/Mob Name')!.value).toBe('Herd A ');
});

/**
 * Shared by all tests of the file, so that the faked times keep rising: the first pick happens at
 * 1000, the second at 2000.
 */
let taps = 0;
/** Taps fields whose picker pages return the given values. Returns the parameters of these pages. */
async function pick(fixture: ComponentFixture<unknown>, picks: [label: string, picked: unknown][]) {
  const asked: unknown[] = [];
  for (const [label, picked] of picks) {
    // Stands in for the picker page: it notes the parameters and returns the prepared value at
    // once. A new one is made for each pick, and the last stays in place afterwards.
    const ask = async (_: string, params: unknown) => {
      asked.push(params);
      return picked;
    };
    Object.assign(TestBed.inject(NavigationService), { ask });
    // Taps that follow this fast are taken for one.
    vi.spyOn(performance, 'now').mockReturnValueOnce((taps += 1000));
    field(fixture, label)!.click();
    await fixture.whenStable();
  }
  return asked;
}

it('gives another drug to the mob whose name was corrected while its form was open', async () => {
  const fixture = openPage(AddDrenchPage);
  const after = drenched('Herd A');
  fixture.componentRef.setInput('after', after);
  fixture.componentRef.setInput('selection', { drug: 'Levamax', category: 'Drench' });
  await fixture.whenStable();
  // Saves the same treatment under a corrected name. The `after` input still says Herd A, so Herd
  // B can only come from the stored record.
  await TestBed.inject(FarmService).save('drenchTreatments', asNew({ ...after, mobName: 'Herd B' }));
  await fixture.whenStable();
  expect(field(fixture, 'Group/Mob Name')!.value).toBe('Herd B');
});

it('saves nothing of a sealant that was picked by mistake and taken back', async () => {
  const fixture = openPage(AddDryCowTreatmentPage);
  await fixture.whenStable();
  await type(fixture, 'Group/Mob Name', 'Herd A');
  await tap(fixture, 'Next');
  // The wish to add to the cabinet depends on a drug having been named.
  const picked = (drug: string) => ({ drug, category: 'Dry Cow', shouldAddToCabinet: !!drug });
  const asked = await pick(fixture, [
    ['Internal Teat Sealant', picked('Sealfast')],
    ['Internal Teat Sealant', picked('')],
    ['Antibiotic DCT', picked('Drysecure')],
  ]);
  // "None" is on offer only in the second picker, when a sealant is already chosen. The antibiotic
  // is still open at the third, so it is not offered there.
  expect(asked).toMatchObject([{ offersNone: false }, { offersNone: true }, { offersNone: false }]);
  for (const period of ['Milk', 'Withholding - Once', 'Meat']) await type(fixture, period, '4');
  await tap(fixture, 'Save');

  const farmService = TestBed.inject(FarmService);
  // Polls, because the tap may return before the cabinet has been written. The single entry also
  // shows that the sealant taken back left none behind.
  await vi.waitFor(async () => expect(await farmService.load('drugCabinetEntries')).toHaveLength(1));
  const [entry] = await farmService.load('drugCabinetEntries');
  const [mob] = await farmService.load('dryCowTreatments');
  expect([entry.drug.name, mob.drug.name, mob.teatSealant]).toEqual(['Drysecure', 'Drysecure', '']);
});

it('leads to the unit or the amount of a salve’s dose where only one of them was entered', async () => {
  const fixture = openPage(AddTeatSalveTreatmentPage);
  fixture.componentRef.setInput('treatment', salved('Herd A', { amountPerDose: null }));
  // Only elements in the document can take the focus, and this test reads
  // `document.activeElement`.
  document.body.replaceChildren(fixture.nativeElement as Element);
  await fixture.whenStable();
  await tap(fixture, 'Next');
  // Tries to save and returns the label around the field that then has the focus, which is the one
  // still to be filled in.
  const leadsTo = async () => {
    await tap(fixture, 'Save');
    return document.activeElement!.closest('label')?.textContent.trim();
  };
  // First the amount is 5 and the unit missing, so Save leads to the unit. Then ml is chosen and
  // the amount removed, and it leads back to the amount.
  await type(fixture, 'Dose Amount', '5');
  expect(await leadsTo()).toMatch(/^Dose Unit/);
  await pick(fixture, [['Dose Unit', 'ml']]);
  await type(fixture, 'Dose Amount', '');
  expect(await leadsTo()).toMatch(/^Dose Amount/);
});

it('lets the first use of a salve that has ended be no later than the last', async () => {
  const fixture = openPage(AddTeatSalveTreatmentPage);
  const on3June = halfDay('3 Jun AM');
  fixture.componentRef.setInput('treatment', salved('Herd A', { lastTreatmentDate: on3June }));
  await fixture.whenStable();
  await tap(fixture, 'Next');
  // The last use was on the morning of 3 June, so an afternoon on that day must not be offered,
  // and the lookup is expected to throw.
  expect(() => button(fixture, 'PM')).toThrow();
  await tap(fixture, 'First Used Monday 3 June 2024');
  // The picker for the first use is bounded by the same half day.
  expect(app.asked.at(-1)?.params).toMatchObject({ maxTime: on3June });
});

it('needs no amount of a salve any more once its unit was taken back', async () => {
  const fixture = openPage(AddTeatSalveTreatmentPage);
  fixture.componentRef.setInput('treatment', salved('Herd A'));
  await fixture.whenStable();
  await tap(fixture, 'Next');
  const units = ['bag', 'cap', 'gram', 'mg', 'ml', 'tab', 'tube'];
  expect(await pick(fixture, [['Dose Unit', 'ml']])).toMatchObject([{ items: units }]);
  expect(button(fixture, 'Save').ariaDisabled).toBe('true');
  // Choosing ml without an amount blocked saving. Now that a unit is set the picker also offers
  // "None", and taking it lifts the block again.
  expect(await pick(fixture, [['Dose Unit', 'None']])).toMatchObject([{ items: ['None', ...units] }]);
  expect(button(fixture, 'Save').ariaDisabled).toBeNull();
});
