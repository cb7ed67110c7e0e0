/*
 * A page with an option list and a yes/no question holds their answers in signals, bound both
 * ways. The tests tap buttons by the text on them and check what arrives in the signals.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { noOption, type OptionList } from '@/components/option-list/option-list';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import { button, field, tap, type } from '@/testing/fields';

import { SelectButton } from './select-button';

@Component({
  imports: [OptionListComponent, YesNoComponent],
  template: `
    <app-option-list [list]="outcomes" [(value)]="outcome" [(description)]="description" />
    <app-yes-no label="Extend" [showNoButtonOnLeft]="false" [(value)]="extend" />
  `,
})
class Page {
  readonly outcomes: OptionList = {
    label: 'Outcome',
    rows: [
      ['Died', new SelectButton('Sold', 'Gone')],
      ['Other', noOption],
    ],
    required: true,
    otherLabel: 'What happened?',
  };
  readonly outcome = signal('');
  readonly description = signal('');
  readonly extend = signal<string>('');
}

async function open(outcome = '') {
  const fixture = TestBed.createComponent(Page);
  // Set before the first change detection, so the list starts with this answer instead of seeing
  // it arrive later.
  fixture.componentInstance.outcome.set(outcome);
  await fixture.whenStable();
  return { fixture, page: fixture.componentInstance };
}

it('takes one answer', async () => {
  const { fixture, page } = await open();
  await tap(fixture, 'Gone');
  await tap(fixture, 'Yes');
  // The button reads "Gone", but what is stored is the option's value, "Sold".
  expect([page.outcome(), page.extend()]).toEqual(['Sold', 'Yes']);
  expect(button(fixture, 'Gone').getAttribute('aria-pressed')).toBe('true');
  await tap(fixture, 'No answer');
  expect(page.outcome()).toBe('');
});

it('takes a second tap for the same answer, on which nothing depends anew', async () => {
  const { fixture, page } = await open('Died');
  const reports: string[] = [];
  // The mocks record an answer without storing it, so the page's signals stay at "Died" and "".
  // That the second "Yes" goes unreported therefore can't come from the page's value.
  vi.spyOn(page.outcome, 'set').mockImplementation((answer) => void reports.push(answer));
  vi.spyOn(page.extend, 'set').mockImplementation((answer) => void reports.push(answer));
  // Nothing is awaited between the clicks, so a repeated answer has to be noticed before the page
  // is rendered again.
  for (const answer of ['Died', 'Yes', 'Yes', 'No', 'Yes']) button(fixture, answer).click();
  // What was only proposed is chosen by a tap.
  expect(reports).toEqual(['Died', 'Yes', 'No', 'Yes']);
});

it('asks what "Other" means, and forgets it with the next answer', async () => {
  const { fixture, page } = await open('Other');
  await type(fixture, 'What happened?', 'Lo');
  expect(page.description()).toBe('Lo');
  await tap(fixture, 'Died');
  expect(field(fixture, 'What happened?')).toBeUndefined();
  await tap(fixture, 'Other');
  // The field is a new one by now. It must start empty and not bring back "Lo".
  expect(field(fixture, 'What happened?')?.value).toBe('');
});
