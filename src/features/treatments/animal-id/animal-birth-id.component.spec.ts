/*
 * Drives the animal id field as a user would, with taps and single keys, and checks what it
 * reports, what its inputs show and where the cursor is. Card plays the parent: it records every
 * report and merges it into the value that it passes down. The press helper types into whatever
 * has the focus, so a test has to tap or focus a field first.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { button, tap } from '@/testing/fields';

import { AnimalBirthIdComponent } from './animal-birth-id.component';

interface Known {
  animalCode?: string | null;
  birthId?: string | null;
}

@Component({
  imports: [AnimalBirthIdComponent],
  template: ` <app-animal-birth-id [editMode]="!!stored" [value]="known()" (valueChange)="take($event)" /> `,
})
class Card {
  stored?: string;
  readonly known = signal<Known>({});
  readonly reports: Known[] = [];

  take(known: Known) {
    this.reports.push(known);
    // A report may hold just one of the two ids. Merging keeps the other, which replacing the
    // value would lose.
    this.known.update((before) => ({ ...before, ...known }));
  }
}

async function open(stored?: string) {
  const fixture = TestBed.createComponent(Card);
  fixture.componentInstance.stored = stored;
  fixture.componentInstance.known.set({ birthId: stored });
  // An element can only get the focus inside the document. This also removes what the previous
  // test left there.
  document.body.replaceChildren(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  const { reports } = fixture.componentInstance;
  const inputs = () => [...document.querySelectorAll('input')];
  /** Goes wherever the cursor is, as on a phone. */
  const press = async (keys: string) => {
    for (const key of keys) {
      const field = document.activeElement as HTMLInputElement;
      if (key === '<') {
        // Sent before the text is shortened, as in a browser, so a handler still sees the old
        // text.
        field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Backspace' }));
        field.value = field.value.slice(0, -1);
      } else if (field.value.length < field.maxLength) {
        // Setting a value by script ignores the maximum length, so the helper has to respect it
        // itself. An input without a limit has a maxLength of -1 and would take no key.
        field.value += key;
      }
      field.dispatchEvent(new Event('input', { bubbles: true }));
      await fixture.whenStable();
    }
  };
  return { fixture, reports, inputs, press };
}

it('takes a birth id in one go, and tells of it when it is whole', async () => {
  const { fixture, reports, inputs, press } = await open();
  await tap(fixture, 'Birth ID');
  expect(reports).toEqual([{ animalCode: null }]);
  // The 7 among the letters and the x among the digits are dropped, which leaves abcd, 19 and 12.
  // The inputs keep small letters, but the report has capitals.
  await press('ab7cd1x912');
  expect(inputs().map(({ value }) => value)).toEqual(['abcd', '19', '12']);
  expect(reports.at(-1)).toEqual({ birthId: 'ABCD-19-12' });

  await press('<<');
  // An incomplete birth id is reported as an empty text, and one with all parts empty as null, as
  // further down.
  expect(reports.at(-1)).toEqual({ birthId: '' });
  // Two keys remove just one digit, the 9: the other is spent on leaving the empty last part.
  await press('<<');
  expect(inputs().map(({ value }) => value)).toEqual(['abcd', '1', '']);
  await press('<<<<<<<');
  expect(reports.at(-1)).toEqual({ birthId: null });

  await tap(fixture, 'Animal ID');
  // The report also carries an animalCode of undefined, since no number was entered before.
  // toEqual ignores such a member.
  expect(reports.at(-1)).toEqual({ birthId: null });
  await press('407');
  expect(reports.at(-1)).toEqual({ animalCode: '407' });
});

it('brings a number back with its way of naming', async () => {
  const { fixture, reports, inputs, press } = await open();
  inputs()[0].focus();
  await press('407');
  await tap(fixture, 'Birth ID');
  await press('abcd191');
  await tap(fixture, 'Animal ID');
  // The number was set to null in the value on the first change, so 407 comes from what the
  // component itself remembered.
  expect([inputs()[0].value, reports.at(-1)]).toEqual(['407', { birthId: null, animalCode: '407' }]);
  await tap(fixture, 'Birth ID');
  expect(reports.at(-1)).toEqual({ animalCode: null, birthId: 'ABCD-19-1' });
});

it('begins an empty birth id with its first part, wherever it is touched', async () => {
  const { fixture, inputs } = await open();
  await tap(fixture, 'Birth ID');
  inputs()[2].focus();
  expect(document.activeElement).toBe(inputs()[0]);
});

it('leaves the cursor to a dialog that lies over an empty birth id', async () => {
  const { fixture, inputs } = await open();
  await tap(fixture, 'Birth ID');
  const dialog = document.body.appendChild(document.createElement('button'));
  const moves: unknown[] = [];
  const keep = ({ target }: FocusEvent) => {
    moves.push(target);
    // The limit of 20 ends the struggle if the field and the dialog keep taking the focus from
    // each other.
    if (target !== dialog && moves.length < 20) dialog.focus();
  };
  // Focus events don't bubble, so the document only sees them while capturing.
  document.addEventListener('focus', keep, true);
  inputs()[1].focus();
  document.removeEventListener('focus', keep, true);
  dialog.remove();
  // Exactly two moves: the field got the focus and the dialog took it back, with no jump to the
  // first part in between.
  expect(moves).toEqual([inputs()[1], dialog]);
});

it.each([
  ['ABC-17-5', ['ABC', '17', '5']],
  ['ABC', ['ABC', '', '']],
])('shows the stored %s, and no way to the number', async (stored, texts) => {
  const { fixture, inputs } = await open(stored);
  expect(inputs().map(({ value }) => value)).toEqual(texts);
  // A stored id means edit mode, which hides the choice between the two types, so there is no such
  // button to find.
  expect(() => button(fixture, 'Animal ID')).toThrow();
});
