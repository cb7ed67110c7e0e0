/*
 * Runs the list of animals inside a small page that owns the numbers, and works it as a person
 * would: tap the button, type, leave the field. The function open builds the page and returns
 * helpers that look at the document anew at each call, because the input comes and goes. The tests
 * cover how numbers are read, what happens to duplicates, where the focus goes, removal, and the
 * limits of the list.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { type ListedAnimal } from '@/records/herd-treatments/mob';
import { button, tap } from '@/testing/fields';

import { AnimalListComponent } from './animal-list.component';

@Component({
  imports: [AnimalListComponent],
  template: ` <app-animal-list [(value)]="animals" [editMode]="editMode" /> `,
})
class Page {
  editMode = true;
  readonly animals = signal<ListedAnimal[]>([]);
}

const animals = (count: number) => Array.from({ length: count }, (_, index) => ({ animalCode: index + 1 }));

/**
 * Can be called once in a test, as it sets up the testing module.
 */
async function open(given: ListedAnimal[], editMode: boolean) {
  // Answers undefined unless a test says otherwise, which does not count as a yes.
  const confirm = vi.fn(async (): Promise<unknown> => undefined);
  TestBed.configureTestingModule({ providers: [{ provide: AlertService, useValue: { confirm } }] });
  const fixture = TestBed.createComponent(Page);
  const page = fixture.componentInstance;
  const element = fixture.nativeElement as HTMLElement;
  // An element has to be in the document to take the focus, and several tests check activeElement.
  document.body.append(element);
  Object.assign(page, { editMode });
  page.animals.set(given);
  await fixture.whenStable();
  const field = () => element.querySelector('input');
  return {
    fixture,
    confirm,
    field,
    numbers: () => page.animals().map(({ animalCode }) => animalCode),
    shown: () => element.querySelectorAll('li').length,
    async type(text: string) {
      const { selectionStart, selectionEnd } = field()!;
      // Replaces what is selected, as typing does, and otherwise inserts at the caret. It fires no
      // input event, so the number has to be read from the field when that is left or the button
      // is tapped.
      field()!.setRangeText(text, selectionStart!, selectionEnd!, 'end');
      await fixture.whenStable();
    },
    async leaveField() {
      field()!.blur();
      await fixture.whenStable();
    },
  };
}

it('takes one number after the other, and drops what is none', async () => {
  const { fixture, field, numbers, type, leaveField } = await open([{ animalCode: '407' }], true);
  // Each tap takes over the number typed in the round before. So 00042 becomes 42 and 13.7 becomes
  // 13, while -3, x and an empty field add nothing. The 407 that was given as text stays text.
  for (const text of ['12', '00042', '13.7', '-3', 'x', '']) {
    await tap(fixture, 'Cow +');
    expect(document.activeElement).toBe(field());
    await type(text);
  }
  expect(numbers()).toEqual(['407', 12, 42, 13]);
  await type('9');
  await leaveField();
  expect(field()).toBeNull();
  expect(numbers()).toEqual(['407', 12, 42, 13, 9]);
});

it.each([
  ['it is changed', '24', ['042', 7, 24]],
  ['it is emptied', '', ['042', 7]],
])('keeps a number that is listed already in its field until %s', async (_, text, expected) => {
  const { fixture, field, numbers, type, leaveField } = await open([{ animalCode: '042' }], true);
  await tap(fixture, 'Cow +');
  await type('42');
  await tap(fixture, 'Cow +');
  // Numbers are compared by value: 42 is the same cow as '042', so it waits in the field, marked
  // as invalid.
  expect([field()!.value, field()!.ariaInvalid, numbers()]).toEqual(['42', 'true', ['042']]);
  // Replaces the waiting 42, as its text is selected after the tap; otherwise the field would now
  // hold 427 or 742.
  await type('7');
  await tap(fixture, 'Cow +');
  await type('007');
  await leaveField();
  expect([field()!.value, numbers()]).toEqual(['007', ['042', 7]]);
  field()!.focus();
  await type(text);
  await leaveField();
  expect([field(), numbers()]).toEqual([null, expected]);
});

it('adds the number that waits in its field once the one like it was taken away', async () => {
  const { fixture, confirm, field, numbers, type, leaveField } = await open(animals(3), true);
  await tap(fixture, 'Cow +');
  await type('2');
  await leaveField();
  confirm.mockResolvedValue({ choice: 'Confirm' });
  await tap(fixture, 'Remove Cow 2');
  // The waiting 2 goes to the end, not to its former place.
  expect([field(), numbers()]).toEqual([null, [1, 3, 2]]);
});

it('goes on with the next number where somebody uses keys, and never to where one is removed', async () => {
  const { fixture, field, numbers, type, leaveField } = await open([{ animalCode: 30 }], true);
  await tap(fixture, 'Cow +');
  await type('31');
  // As Enter does, and the key with which a phone closes its number pad.
  await leaveField();
  expect(document.activeElement).toBe(button(fixture, 'Cow +'));

  // With this class on the page, leaving a filled field opens an empty one with the focus in it;
  // leaving the empty one ends the entry.
  document.documentElement.classList.add('uses-keys');
  await tap(fixture, 'Cow +');
  for (const text of ['32', '33']) {
    await type(text);
    await leaveField();
    expect(field()).not.toBeNull();
    expect([document.activeElement, field()?.value]).toEqual([field(), '']);
  }
  await leaveField();
  expect(field()).toBeNull();
  expect(document.activeElement).toBe(button(fixture, 'Cow +'));
  expect(numbers()).toEqual([30, 31, 32, 33]);
  // The document is shared by all tests here, so the class would change how the later ones behave.
  document.documentElement.classList.remove('uses-keys');
});

it('keeps all numbers that are typed while the phone is too busy to draw them', async () => {
  const { fixture, field, numbers } = await open([{ animalCode: 30 }], true);
  const more = button(fixture, 'Cow +');
  // Nothing is awaited between the clicks, so the field must exist right after the first, and each
  // further click must read its value before the next one replaces it.
  more.click();
  for (const text of ['31', '32', '33']) {
    field()!.value = text;
    more.click();
  }
  await fixture.whenStable();
  expect(numbers()).toEqual([30, 31, 32, 33]);
});

it('takes an animal away only after a yes', async () => {
  const { fixture, confirm, numbers } = await open(animals(3), true);
  await tap(fixture, 'Remove Cow 2');
  expect(confirm).toHaveBeenCalledWith(
    expect.objectContaining({ modalMessage: 'Are you sure you want to remove "Cow 2"?' }),
    true,
  );
  expect(numbers()).toEqual([1, 2, 3]);
  confirm.mockResolvedValue({ choice: 'Confirm' });
  await tap(fixture, 'Remove Cow 2');
  expect(numbers()).toEqual([1, 3]);
});

it('has room for a hundred animals', async () => {
  const { fixture, type, leaveField } = await open(animals(99), true);
  await tap(fixture, 'Cow +');
  // The open field already counts: 99 animals and one being typed make 100, so there is no button
  // for another.
  expect(() => button(fixture, 'Cow +')).toThrow();
  await type('100');
  await leaveField();
  expect(() => button(fixture, 'Cow +')).toThrow();
});

// One animal over the limit of 25 is enough to fold the list.
it('folds a long list away', async () => {
  const { fixture, shown } = await open(animals(26), false);
  expect(shown()).toBe(25);
  await tap(fixture, 'Show All');
  expect(shown()).toBe(26);
  await tap(fixture, 'Hide All');
  expect(shown()).toBe(25);
});

// Exactly 25 still fit, so there is nothing to unfold and no button.
it.each([
  [25, 25],
  [0, 0],
])('shows %s animals as they are', async (count, expected) => {
  const { fixture, shown } = await open(animals(count), false);
  expect(shown()).toBe(expected);
  expect(() => button(fixture, 'Show All')).toThrow();
});
