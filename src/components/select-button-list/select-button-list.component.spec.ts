import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';

import { validityOf } from '@/components/form-field/form-signals';
import { noOption, type OptionList } from '@/components/option-list/option-list';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import { button, field, tap, type } from '@/testing/fields';

import { SelectButton } from './select-button';

@Component({
  imports: [ReactiveFormsModule, OptionListComponent, YesNoComponent],
  template: `
    @if (asks()) {
      <app-option-list
        [list]="outcomes"
        [formGroup]="form"
        [stored]="stored()"
        (valueUpdated)="reports.push($event)"
        (otherDescriptionUpdated)="descriptions.push($event)"
      />
      <app-yes-no
        baseLabel="Extend"
        formControlBaseName="extend"
        [formGroup]="form"
        [showNoButtonOnLeft]="false"
        (valueUpdated)="reports.push($event)"
      />
    }
    <p>{{ canSave() ? 'ready' : 'unfinished' }}</p>
  `,
})
class Page {
  readonly form = new FormGroup({});
  readonly canSave = validityOf(this.form);
  readonly outcomes: OptionList = {
    label: 'Outcome',
    name: 'outcome',
    rows: [
      ['Died', new SelectButton('Sold', 'Gone')],
      ['Other', noOption],
    ],
    required: true,
    otherLabel: 'What happened?',
  };
  readonly asks = signal(true);
  readonly stored = signal('');
  readonly reports: (string | null)[] = [];
  readonly descriptions: (string | null)[] = [];
}

async function open(stored = '') {
  const fixture = TestBed.createComponent(Page);
  fixture.componentInstance.stored.set(stored);
  await fixture.whenStable();
  const page = fixture.componentInstance;
  const state = () => (fixture.nativeElement as HTMLElement).querySelector('p')?.textContent;
  return { fixture, page, state };
}

it('takes one answer, and tells the page whether it may go on', async () => {
  const { fixture, page, state } = await open();
  expect(state()).toBe('unfinished');
  await tap(fixture, 'Gone');
  await tap(fixture, 'Gone');
  expect(page.reports).toEqual(['Sold', 'Sold']);
  expect(button(fixture, 'Gone').getAttribute('aria-pressed')).toBe('true');
  expect(state()).toBe('ready');
  await tap(fixture, 'No answer');
  expect(page.reports.at(-1)).toBe('');
  expect(state()).toBe('unfinished');
});

it('asks what "Other" means, and forgets it with the next answer', async () => {
  const { fixture, page, state } = await open('Other');
  expect(page.reports).toEqual(['Other']);
  expect(state()).toBe('unfinished');
  await type(fixture, 'What happened?', 'Lo');
  expect(page.descriptions).toEqual(['L', 'Lo']);
  expect(state()).toBe('ready');
  await tap(fixture, 'Died');
  expect(field(fixture, 'What happened?')).toBeUndefined();
  expect(state()).toBe('ready');
  await tap(fixture, 'Other');
  expect(field(fixture, 'What happened?')?.value).toBe('');
  expect(page.descriptions).toEqual(['L', 'Lo']);
});

it('takes its answer back when it leaves the screen, also inside a yes/no question', async () => {
  const { fixture, page, state } = await open('Sold');
  await tap(fixture, 'Yes');
  page.asks.set(false);
  await fixture.whenStable();
  expect(page.reports).toEqual(['Sold', 'Yes', null, null]);
  expect(page.descriptions).toEqual([null]);
  expect(page.form.controls).toEqual({});
  expect(state()).toBe('ready');
  page.asks.set(true);
  await fixture.whenStable();
  expect(Object.keys(page.form.controls)).toEqual(['outcome', 'extend']);
});
