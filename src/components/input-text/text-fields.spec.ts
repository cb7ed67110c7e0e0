/*
 * Puts the three text fields on one page, bound both ways to its signals, and checks that values
 * pass in both directions. The animal field has more rules: it keeps only digits, and asks for the
 * focus when it is empty. Fields are found by their labels.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { AnimalIdComponent } from '@/features/treatments/animal-id/animal-id.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { EventService } from '@/core/events/event.service';
import { field, type } from '@/testing/fields';

import { InputTextComponent } from './input-text.component';

@Component({
  imports: [AnimalIdComponent, InputTextComponent, InputTextareaComponent],
  template: `
    <app-input-text label="Name" maxLength="8" [(value)]="name" />
    <app-input-textarea label="Notes" maxLength="8" [(value)]="notes" />
    <app-animal-id
      [receivesFocus]="true"
      [(value)]="animal"
      (setFocusElement)="focused.push($event.tagName)"
    />
  `,
})
class Page {
  readonly name = signal('Creek');
  readonly notes = signal('');
  readonly animal = signal('');
  /**
   * The tag names of the elements that asked for the focus, in order.
   */
  readonly focused: string[] = [];
}

async function open(animal = '') {
  const fixture = TestBed.createComponent(Page);
  const page = fixture.componentInstance;
  // Set before the first drawing, because the animal field decides then whether to ask for the
  // focus.
  page.animal.set(animal);
  await fixture.whenStable();
  return { fixture, page };
}

it('shows what the page holds, and reports what is typed', async () => {
  const { fixture, page } = await open('86');
  const shown = () => ['Name', 'Notes', 'Animal ID'].map((label) => field(fixture, label)?.value);
  // The animal has its number already, so nothing has asked for the focus.
  expect([shown(), page.focused]).toEqual([['Creek', '', '86'], []]);
  await type(fixture, 'Name', 'Hill');
  await type(fixture, 'Notes', 'Wet');
  expect([page.name(), page.notes()]).toEqual(['Hill', 'Wet']);
  // An empty text from the page must replace what was typed, and leave the other fields alone.
  page.name.set('');
  await fixture.whenStable();
  expect(shown()).toEqual(['', 'Wet', '86']);
});

it('keeps the digits of an animal number, five at most', async () => {
  const { fixture, page } = await open();
  expect(page.focused).toEqual(['INPUT']);
  await type(fixture, 'Animal ID', '12a4');
  // The letter is dropped both from the page's value and from the box, so the two can't differ.
  expect([page.animal(), field(fixture, 'Animal ID')?.value]).toEqual(['124', '124']);
  expect(field(fixture, 'Animal ID')?.maxLength).toBe(5);
});

it('takes the focus when the page asks for the animal, unless its number is there already', async () => {
  const { fixture } = await open();
  // Only an element in the document can become the active one.
  document.body.append(fixture.nativeElement as HTMLElement);
  const input = field(fixture, 'Animal ID');
  TestBed.inject(EventService).publish('animalId:focus');
  expect(document.activeElement).toBe(input);
  // Gives up the focus first, or the last check couldn't tell whether the second event had moved
  // it.
  input?.blur();
  await type(fixture, 'Animal ID', '7');
  // The same event as before, but the field holds "7" now and has to leave the focus where it is.
  TestBed.inject(EventService).publish('animalId:focus');
  expect(document.activeElement).not.toBe(input);
});
