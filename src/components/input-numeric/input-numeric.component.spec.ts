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
  readonly reports: (number | null)[] = [];

  take(amount: number | null) {
    this.reports.push(amount);
    this.amount.set(amount);
  }
}

async function open(amount?: number, fraction = 0) {
  const fixture = TestBed.createComponent(Page);
  const page = fixture.componentInstance;
  page.amount.set(amount);
  page.fraction.set(fraction);
  await fixture.whenStable();
  return { fixture, page, shown: () => field(fixture, 'Amount')?.value };
}

it.each([
  { typed: '2,5', fraction: 2, shows: '2.5', reports: 2.5 },
  { typed: '2..5', fraction: 2, shows: '2.5', reports: 2.5 },
  { typed: '1,200', fraction: 2, shows: '1.20', reports: 1.2 },
  { typed: '2.005', fraction: 2, shows: '2.00', reports: 2 },
  { typed: '0.055', fraction: 1, shows: '0.0', reports: 0 },
  { typed: '.5', fraction: 1, shows: '.5', reports: 0.5 },
  { typed: '-3.5', fraction: 1, shows: '3.5', reports: 3.5 },
  { typed: '7.', fraction: 2, shows: '7.', reports: 7, left: '7' },
  { typed: '7.25', fraction: 0, shows: '7.', reports: 7, left: '7' },
  { typed: '12,5', fraction: 0, shows: '12.', reports: 12, left: '12' },
  { typed: '1234', fraction: 0, shows: '123', reports: 123 },
  { typed: '007', fraction: 0, shows: '007', reports: 7 },
  { typed: '01234', fraction: 0, shows: '0123', reports: 123 },
  { typed: '.', fraction: 1, shows: '.', reports: null, left: '' },
  { typed: '5 cows', fraction: 0, shows: '5', reports: 5 },
  { typed: '', fraction: 0, shows: '', reports: null },
])(
  'typing "$typed" with $fraction digits after the point shows "$shows" and reports $reports',
  async ({ typed, fraction, shows, reports, left = shows }) => {
    const { fixture, page, shown } = await open(8, fraction);
    await type(fixture, 'Amount', typed);
    expect(shown()).toBe(shows);
    expect(page.reports.at(-1)).toBe(reports);
    field(fixture, 'Amount')?.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    expect(shown()).toBe(left);
  },
);

it('lets somebody go on in the middle of a number', async () => {
  const { fixture, shown } = await open(25, 2);
  const box = field(fixture, 'Amount')!;
  box.setSelectionRange(1, 1);
  for (const key of ',7') {
    box.setRangeText(key, box.selectionStart!, box.selectionStart!, 'end');
    box.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }
  expect(shown()).toBe('2.75');
});

it('takes what is stored, though nobody could type it there', async () => {
  expect((await open(12.5)).shown()).toBe('12.5');
});

it('shows what is stored and what the page changes, without a report', async () => {
  const { fixture, page, shown } = await open(0);
  expect(shown()).toBe('0');
  page.amount.set(42);
  await fixture.whenStable();
  expect(shown()).toBe('42');
  page.amount.set(undefined);
  await fixture.whenStable();
  expect(shown()).toBe('');
  expect(page.reports).toEqual([]);
});
