import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormGroup } from '@angular/forms';

import { AnimalIdComponent } from '@/components/animal-id/animal-id.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { EventService } from '@/core/events/event.service';
import { field, type } from '@/testing/fields';

import { InputTextComponent } from './input-text.component';

type Report = [field: string, value: string | null | undefined];

@Component({
  imports: [AnimalIdComponent, InputTextComponent, InputTextareaComponent],
  template: `
    <app-input-text
      label="Name"
      name="name"
      storedValue="Creek"
      [maxLength]="8"
      (valueUpdated)="reports.push(['name', $event])"
    />
    <app-input-textarea
      label="Notes"
      name="notes"
      [maxLength]="8"
      (valueUpdated)="reports.push(['notes', $event])"
    />
    <app-animal-id
      [formGroup]="form"
      [storedAnimalId]="stored"
      [receivesFocus]="true"
      (animalIdUpdated)="reports.push(['animal', $event])"
      (setFocusElement)="reports.push(['focus', $event.tagName])"
    />
  `,
})
class Page {
  readonly form = new FormGroup({});
  stored?: string;
  readonly reports: Report[] = [];
}

async function open(stored?: string) {
  const fixture = TestBed.createComponent(Page);
  const page = fixture.componentInstance;
  page.stored = stored;
  await fixture.whenStable();
  return { fixture, page };
}

it('reports what was stored, then what is typed', async () => {
  const { fixture, page } = await open('86');
  expect(page.reports).toEqual([
    ['name', 'Creek'],
    ['notes', undefined],
    ['animal', '86'],
  ]);
  await type(fixture, 'Name', 'Hill');
  expect(page.reports.at(-1)).toEqual(['name', 'Hill']);
});

it('keeps the digits of an animal number, five at most', async () => {
  const { fixture, page } = await open();
  expect(page.reports.at(-1)).toEqual(['focus', 'INPUT']);
  expect(page.form.valid).toBe(false);
  await type(fixture, 'Animal ID', '12a4');
  expect(page.reports.at(-1)).toEqual(['animal', '124']);
  expect(page.form.valid).toBe(true);
  await type(fixture, 'Animal ID', '123456');
  expect(page.form.valid).toBe(false);
});

it('takes the focus when the page asks for the animal, unless its number is there already', async () => {
  const { fixture } = await open();
  document.body.append(fixture.nativeElement as HTMLElement);
  const input = field(fixture, 'Animal ID');
  TestBed.inject(EventService).publish('animalId:focus');
  expect(document.activeElement).toBe(input);
  input?.blur();
  await type(fixture, 'Animal ID', '7');
  TestBed.inject(EventService).publish('animalId:focus');
  expect(document.activeElement).not.toBe(input);
});
