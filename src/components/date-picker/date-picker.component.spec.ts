/*
 * Runs the two date pages with a fixed clock and a replaced modal service, and checks what they
 * hand back when "Done" is tapped. Each test goes through `pick`, which sets the inputs,
 * optionally fires the calendar's change event, and returns the heading together with the
 * arguments of the last `close` call.
 */
import { type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { nowAt } from '@/core/dates/time';
import { OpenModal } from '@/navigation/modals';
import { DateOnlyPickerModalPage } from '@/pages/dialogs/date-only-picker-modal.page';
import { DatePickerModalPage } from '@/pages/dialogs/date-picker-modal.page';

const time = (iso: string) => new Date(iso).getTime();

/** Opens the page, lets the calendar report a choice as it would, and taps "Done". */
async function pick(page: Type<unknown>, inputs: object, choice?: string) {
  const close = vi.fn();
  // Seven and a half minutes past a quarter hour, so that rounding down to 10:00 shows in the
  // expected times.
  const now = time('2024-03-10T10:07:30+13:00');
  TestBed.configureTestingModule({
    providers: [
      { provide: OpenModal, useValue: { close } },
      { provide: Clock, useValue: { time: () => now, now: () => nowAt(now) } },
    ],
  });
  const fixture = TestBed.createComponent(page);
  // Inputs have to be set before the first `whenStable`, because the first drawing already reads
  // them.
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  if (choice) {
    const detail = { value: choice };
    element.querySelector('ion-datetime')?.dispatchEvent(new CustomEvent('ionChange', { detail }));
    await fixture.whenStable();
  }
  const title = element.querySelector('h1')?.textContent;
  [...element.querySelectorAll('button')].find((button) => button.textContent === 'Done')?.click();
  // If `close` was never called, spreading `undefined` adds nothing, and the comparison fails on
  // the missing `choice`.
  return { title, ...(close.mock.lastCall?.[0] as { choice: string; selectedTimestamp: number }) };
}

describe('Picking a date and a time', () => {
  const stored = time('2024-03-08T07:07:42+13:00');

  // The chosen text `2024-03-09T06:22:00` has no zone, so `Date` reads it in the phone's zone, on
  // both sides of the comparison.
  it.each([
    ['keeps what was there, to the second', { timestamp: stored }, undefined, stored],
    ['starts at the last full quarter hour', {}, undefined, time('2024-03-10T10:00+13:00')],
    ['starts on the latest day there is', { maxTime: stored }, undefined, time('2024-03-08T10:00+13:00')],
    [
      'starts on the day it is for',
      { defaultDayTimestamp: time('2024-03-01T00:00+13:00') },
      undefined,
      time('2024-03-01T10:00+13:00'),
    ],
    ['takes the phone’s time', { timestamp: stored }, '2024-03-09T06:22:00', time('2024-03-09T06:22:00')],
  ])('%s', async (_what, inputs, choice, selectedTimestamp) => {
    expect(await pick(DatePickerModalPage, inputs, choice)).toMatchObject({
      choice: 'Confirm',
      selectedTimestamp,
    });
  });
});

it('picks a day of the farm, in whatever zone the phone is', async () => {
  const timestamp = time('2024-03-08T12:00+13:00');
  // The day becomes midnight at +13:00, whatever zone the test runs in.
  expect(await pick(DateOnlyPickerModalPage, { timestamp }, '2024-03-09')).toEqual({
    title: 'Sat 9 Mar',
    choice: 'Confirm',
    selectedTimestamp: time('2024-03-09T00:00+13:00'),
  });
});
