import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { type Day } from '@/core/dates/time';
import { type ExtendedMilkCoolingCheck, ExtendedMilkCoolingVat } from '@/records/mhc-month-data';
import { farmTime } from '@/testing/farm-time';
import { field, tap, type } from '@/testing/fields';

import { withMilking } from './extended-milk-cooling';
import { ExtendedMilkCoolingCheckComponent } from './extended-milk-cooling-check.component';

const month = farmTime<Day>('2026-10-01');

/** Keeps what is entered, as the page of the checks does. */
@Component({
  imports: [ExtendedMilkCoolingCheckComponent],
  template: `
    <app-extended-milk-cooling-check
      [checksModel]="check()"
      [monthTimestamp]="month"
      (answered)="check.set({ ...check(), ...$event })"
    />
  `,
})
class Page {
  protected readonly month = month;
  readonly check = signal<ExtendedMilkCoolingCheck>({
    '@c': '.ExtendedMilkCoolingCheck',
    type: 'EXTENDED_MILK_COOLING',
    status: 'INCOMPLETE',
    milkingTime: '',
    vats: [
      {
        ...new ExtendedMilkCoolingVat(1),
        milking1: { status: 'INCOMPLETE', startTime: month, lastCupsOffTemp: 8 },
      },
    ],
  });
}

async function open() {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  return { fixture, check: fixture.componentInstance.check };
}

it.each([
  { typed: '2,5', shows: '2.5', stores: '2.5' },
  { typed: '2..5', shows: '2.5', stores: '2.5' },
  { typed: '7.25', shows: '7.25', stores: '' },
  { typed: '-3.5', shows: '-3.5', stores: '-3.5' },
  { typed: '.5', shows: '.5', stores: '.5' },
  { typed: '123456.7', shows: '123456.7', stores: '' },
  { typed: '7.', shows: '7.', stores: '7', left: '7' },
  { typed: '-', shows: '-', stores: '', left: '' },
  { typed: '.', shows: '.', stores: '', left: '' },
  { typed: 'warm', shows: '', stores: '' },
])('a reading typed as "$typed" is stored as "$stores"', async ({ typed, shows, stores, left = shows }) => {
  const { fixture, check } = await open();
  const shown = () => field(fixture, 'Last Cups Off')?.value;
  expect(shown()).toBe('8');
  await type(fixture, 'Last Cups Off', typed);
  expect(shown()).toBe(shows);
  expect(check().vats[0].milking1.lastCupsOffTemp).toBe(stores);
  field(fixture, 'Last Cups Off')?.dispatchEvent(new Event('blur'));
  await fixture.whenStable();
  expect(shown()).toBe(left);
});

it('keeps all readings that are typed while the phone is too busy to draw them', async () => {
  const { fixture, check } = await open();
  for (const [label, reading] of Object.entries({ 'Last Cups Off': '9', '2 Hours After': '5' })) {
    const box = field(fixture, label)!;
    box.value = reading;
    box.dispatchEvent(new Event('input'));
  }
  await fixture.whenStable();
  expect(check().vats[0].milking1).toMatchObject({ lastCupsOffTemp: '9', lastReadingTemp: '5' });
});

it('a tap on what is chosen answers nothing', async () => {
  const { fixture, check } = await open();
  const before = check();
  await tap(fixture, 'Less than 4 hrs');
  await tap(fixture, 'No');
  expect(check()).toBe(before);
  await tap(fixture, 'More than 4 hrs');
  await tap(fixture, 'Less than 4 hrs');
  expect(check().milkingTime).toBe('<4hr');
});

it('brings the last readings back for whoever has tapped the wrong duration', async () => {
  const { fixture, check } = await open();
  await type(fixture, '2 Hours After', '5');
  await tap(fixture, 'More than 4 hrs');
  expect(field(fixture, '6 Hours After')?.value).toBe('');
  await type(fixture, '6 Hours After', '3');
  await tap(fixture, 'Less than 4 hrs');
  expect(check().vats[0].milking1.lastReadingTemp).toBe('5');
  await tap(fixture, 'More than 4 hrs');
  expect(check().vats[0].milking1.lastReadingTemp).toBe('3');
});

it('shows nothing of a removed vat in the next one, nor of a reading in that of another time', async () => {
  const { fixture, check } = await open();
  await type(fixture, '2 Hours After', '5');
  const addVat = async () => {
    await tap(fixture, 'Add Each Vat');
    check.update((check) => withMilking(check, 2, 'milking1', { startTime: month }));
    await fixture.whenStable();
  };
  await addVat();
  await type(fixture, '2 Hours After', '6');
  await tap(fixture, 'More than 4 hrs');
  await tap(fixture, 'Remove Vat');
  await addVat();
  await tap(fixture, 'Less than 4 hrs');
  expect(check().vats.map(({ milking1 }) => milking1.lastReadingTemp ?? '')).toEqual(['5', '']);

  await type(fixture, '2 Hours After', '7.25');
  await tap(fixture, 'More than 4 hrs');
  expect(field(fixture, '6 Hours After')?.value).toBe('');
});
