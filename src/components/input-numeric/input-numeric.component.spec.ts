import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import { field, type } from '@/testing/fields';

import { InputNumericComponent } from './input-numeric.component';

/** Hands the field what it reports, as pages do. */
@Component({
  imports: [InputNumericComponent, ReactiveFormsModule],
  template: `
    <app-input-numeric
      label="Amount"
      name="amount"
      [formGroup]="form"
      [storedValue]="amount()"
      [maxWholeDigits]="3"
      [maxFractionalDigits]="fraction()"
      (valueUpdated)="take($event)"
    />
  `,
})
class Page {
  readonly form = new FormGroup<Record<string, FormControl>>({ amount: new FormControl('left from before') });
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
  { typed: '1234', fraction: 0, shows: '123', reports: 123, valid: true },
  { typed: '12.', fraction: 0, shows: '12.', reports: 12, valid: false },
  { typed: '12.7', fraction: 0, shows: '12', reports: 12, valid: true },
  { typed: '1.99', fraction: 1, shows: '1.9', reports: 1.9, valid: true },
  { typed: '0.0', fraction: 2, shows: '0.0', reports: 0, valid: true },
  { typed: '.5', fraction: 1, shows: '.5', reports: 0.5, valid: true },
  { typed: '007', fraction: 0, shows: '007', reports: 7, valid: true },
  { typed: '-5', fraction: 0, shows: '5', reports: 5, valid: true },
  { typed: '.', fraction: 1, shows: '.', reports: null, valid: false },
  { typed: '', fraction: 0, shows: '', reports: null, valid: false },
])(
  'typing "$typed" shows "$shows" and reports $reports',
  async ({ typed, fraction, shows, reports, valid }) => {
    const { fixture, page, shown } = await open(8, fraction);
    await type(fixture, 'Amount', typed);
    expect(shown()).toBe(shows);
    expect(page.reports.at(-1)).toBe(reports);
    expect(page.form.valid).toBe(valid);
  },
);

it('shows what is stored and what the page changes, without a report', async () => {
  const { fixture, page, shown } = await open(0);
  expect(shown()).toBe('0');
  expect(page.form.valid).toBe(true);
  page.amount.set(42);
  await fixture.whenStable();
  expect(shown()).toBe('42');
  page.amount.set(undefined);
  await fixture.whenStable();
  expect(shown()).toBe('');
  expect(page.form.valid).toBe(false);
  expect(page.reports).toEqual([]);
});
