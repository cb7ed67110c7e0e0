/*
 * Types into the number field inside a small page and checks what the box shows, what the page
 * gets and which message appears. The page stores each report and hands it back as the value, so
 * the tests also cover that this round trip leaves the typed text alone. `open` starts a page with
 * a stored number and a limit of decimals, while the limit of three whole digits is fixed.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { field, type } from '@/testing/fields';

import { InputNumericComponent } from './input-numeric.component';

/** Hands the field what it reports, as pages do. */
@Component({
  imports: [InputNumericComponent],
  template: `
    <app-input-numeric
      label="Amount"
      [value]="amount()"
      [maxWholeDigits]="3"
      [maxFractionalDigits]="fraction()"
      (valueChange)="take($event)"
    />
  `,
})
class Page {
  readonly amount = signal<number | null | undefined>(undefined);
  readonly fraction = signal(0);
  /**
   * Every value the field has reported, oldest first. Changes that a test makes to `amount` itself
   * don't appear here.
   */
  readonly reports: (number | null)[] = [];

  take(amount: number | null) {
    this.reports.push(amount);
    // Typing "7." reports 7, which comes back here as the value. The box must still show "7."
    // then, or nobody could type a decimal.
    this.amount.set(amount);
  }
}

async function open(amount?: number, fraction = 0) {
  const fixture = TestBed.createComponent(Page);
  const page = fixture.componentInstance;
  page.amount.set(amount);
  page.fraction.set(fraction);
  await fixture.whenStable();
  return {
    fixture,
    page,
    shown: () => field(fixture, 'Amount')?.value,
    // Undefined while there is no message, because the paragraph is only drawn for a fault.
    said: () => (fixture.nativeElement as Element).querySelector('[role=alert]')?.textContent,
  };
}

// `shows` is the text right after typing and `left` the text after leaving the field, the same
// unless given. A row without `fault` expects no message.
it.each([
  { typed: '2,5', fraction: 2, shows: '2.5', reports: 2.5 },
  { typed: '2..5', fraction: 2, shows: '2.5', reports: 2.5 },
  { typed: '2.05', fraction: 2, shows: '2.05', reports: 2.05 },
  { typed: '.5', fraction: 1, shows: '.5', reports: 0.5 },
  { typed: '-3.5', fraction: 1, shows: '3.5', reports: 3.5 },
  { typed: '7.', fraction: 2, shows: '7.', reports: 7, left: '7' },
  { typed: '12,', fraction: 0, shows: '12.', reports: 12, left: '12' },
  { typed: '007', fraction: 0, shows: '007', reports: 7 },
  { typed: '0123', fraction: 0, shows: '0123', reports: 123 },
  { typed: '.', fraction: 1, shows: '.', reports: null, left: '' },
  { typed: '5 cows', fraction: 0, shows: '5', reports: 5 },
  { typed: '', fraction: 0, shows: '', reports: null },
  // What is too long stays, too, and says so.
  { typed: '1,200', fraction: 2, shows: '1.200', reports: null, fault: 'Up to 2 digits after the point' },
  { typed: '0.055', fraction: 1, shows: '0.055', reports: null, fault: 'Up to 1 digit after the point' },
  { typed: '7.25', fraction: 0, shows: '7.25', reports: null, fault: 'Whole numbers only' },
  { typed: '1234', fraction: 0, shows: '1234', reports: null, fault: 'Up to 3 digits' },
  {
    ...{ typed: '01234.5', fraction: 1, shows: '01234.5', reports: null },
    fault: 'Up to 3 digits before the point',
  },
])(
  'typing "$typed" with $fraction digits after the point shows "$shows" and reports $reports',
  async ({ typed, fraction, shows, reports, left = shows, fault }) => {
    // Starts with 8, so that even a row that types nothing changes the number.
    const { fixture, page, shown, said } = await open(8, fraction);
    await type(fixture, 'Amount', typed);
    expect(shown()).toBe(shows);
    expect(page.reports.at(-1)).toBe(reports);
    // Leaving the field drops a point with nothing after it: "7." becomes "7", and a lone "."
    // becomes empty.
    field(fixture, 'Amount')?.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    expect([shown(), said()]).toEqual([left, fault]);
  },
);

it('lets somebody go on in the middle of a number', async () => {
  const { fixture, shown } = await open(25, 2);
  const box = field(fixture, 'Amount')!;
  // Puts the cursor between the 2 and the 5.
  box.setSelectionRange(1, 1);
  for (const key of ',7') {
    // The comma gives "2,5", which the field rewrites to "2.5". The cursor has to stay behind the
    // point for the 7 to make "2.75"; at the end it would make "2.57".
    box.setRangeText(key, box.selectionStart!, box.selectionStart!, 'end');
    box.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }
  expect(shown()).toBe('2.75');
});

it('forgets what was too long for one number when the page asks for another', async () => {
  const { fixture, page, shown } = await open();
  await type(fixture, 'Amount', '2.5');
  // "2.5" was too long for whole numbers, so the page holds null. New limits make the field start
  // again from that value, though "2.5" would fit now.
  page.fraction.set(2);
  await fixture.whenStable();
  expect(shown()).toBe('');
});

it('takes what is stored, though nobody could type it there, and lets it come back', async () => {
  // Four whole digits and a decimal break both limits, but a number equal to the one first held
  // has no fault.
  const { fixture, shown, said } = await open(1234.5);
  expect([shown(), said()]).toEqual(['1234.5', undefined]);
  // Now the number differs from the stored one and is measured. The field still remembers 1234.5,
  // so typing that again clears the message.
  await type(fixture, 'Amount', '1234');
  expect(said()).toBeDefined();
  await type(fixture, 'Amount', '1234.5');
  expect([shown(), said()]).toEqual(['1234.5', undefined]);
});

it('shows what is stored and what the page changes, without a report', async () => {
  const { fixture, page, shown } = await open(0);
  // Zero is a number here and must not be shown as an empty field.
  expect(shown()).toBe('0');
  page.amount.set(42);
  await fixture.whenStable();
  expect(shown()).toBe('42');
  page.amount.set(undefined);
  await fixture.whenStable();
  expect(shown()).toBe('');
  // Only typing reports. A report for a change by the page would send its own value back to it.
  expect(page.reports).toEqual([]);
});
