/*
 * Runs the list of cow cards inside a small host form and works it as a user would, through labels
 * and buttons. Each test calls `open`, which supplies the herd's records at a fixed time and
 * returns helpers to enter cows and read the page. The tests cover which cows count and when
 * another may be added, the question before a removal, and the history of the cow on the card.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { button, tap, type } from '@/testing/fields';
import { halfDay, nowIs, treated } from '@/testing/treatments';

import { type AnimalCard, cowOn, cowsOn, emptyCard } from './animal-card';
import { AnimalCardListComponent } from './animal-card-list.component';
import { type HerdHistory, herdHistory } from './herd-history';

/**
 * Stands in for the form around the list. The two-way binding lets a test read from `cards` what
 * the user entered, and setting `condition` changes the disease during a test.
 */
@Component({
  imports: [AnimalCardListComponent],
  template: `<app-animal-card-list [(cards)]="cards" [condition]="condition()" [herd]="herd()" />`,
})
class Form {
  readonly cards = signal<readonly AnimalCard[]>([emptyCard()]);
  readonly condition = signal('Mastitis');
  readonly herd = signal<HerdHistory | undefined>(undefined);
}

/**
 * Reads just the elements without children, so that no text is counted twice. Blank texts turn
 * into `[]`, which `flatMap` drops.
 */
function wordsIn(row: Element): string {
  const texts = [...row.querySelectorAll('*')].filter(({ children }) => !children.length);
  return texts.flatMap(({ textContent }) => textContent.trim() || []).join(', ');
}

/**
 * Call it once at the start of a test, as it configures the test module. `confirm` resolves to
 * `undefined` at first, which the list takes as a refusal.
 */
async function open(treatments: AnimalTreatment[] = []) {
  const confirm = vi.fn(async (): Promise<unknown> => undefined);
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { confirm } },
      { provide: FirebaseAnalyticsService, useValue: { trackEvent: () => undefined } },
      { provide: NavigationService, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(Form);
  const element = fixture.nativeElement as HTMLElement;
  // Puts the form into the document itself, where the removal test looks for its fields, and
  // clears away what the previous test left there.
  document.body.replaceChildren(element);
  const form = fixture.componentInstance;
  form.herd.set(herdHistory([treatments, [], []], nowIs('5 Jun 16:30')));
  await fixture.whenStable();
  const enter = (cow: string) => type(fixture, 'Animal ID', cow);
  const add = async (cow: string) => {
    await tap(fixture, 'Add Another Cow');
    await enter(cow);
  };
  // The value of the first input on the card that isn't hidden, which tells the cards apart by
  // their cow.
  const openCow = () => element.querySelector<HTMLInputElement>('div:not([hidden]) > .form input')?.value;
  // Unfolds the section if it is closed, then gives the heading's words followed by those of each
  // row. Without a heading it gives `undefined`, which differs from a heading with no rows.
  const history = async () => {
    const heading = [...element.querySelectorAll<HTMLElement>('.row')].find((it) =>
      it.textContent.includes('Recent'),
    );
    if (heading?.ariaExpanded === 'false') heading.click();
    await fixture.whenStable();
    const rows = [...element.querySelectorAll('app-record-rows .row')];
    return heading && [heading, ...rows].map(wordsIn);
  };
  return { fixture, form, confirm, enter, add, openCow, history };
}

it('takes one cow after the other, and waits where one may be missing', async () => {
  const { fixture, form, enter, add } = await open();
  const cows = () => cowsOn(form.cards()).map(cowOn);
  const canAdd = () => !button(fixture, 'Add Another Cow').disabled;
  const problem = () =>
    (fixture.nativeElement as HTMLElement).querySelector('div:not([hidden]) > .form .hint:not([hidden])')
      ?.textContent;
  // No card names a cow yet, so the button has no label and can't be found.
  expect(() => button(fixture, 'Add Another Cow')).toThrow();
  await enter('42');
  await add('');
  // The untouched second card is ignored among the cows, but one cow on two cards still blocks a
  // third card.
  expect([cows(), canAdd()]).toEqual([['42'], false]);
  await tap(fixture, 'Left back');
  // An area without a cow makes the card unfinished, and that empties the whole list, 42 included.
  expect([cows(), canAdd(), problem()]).toEqual([[], false, undefined]);
  await enter('042');
  // "042" and "42" have the same key, so the cards repeat each other although their texts differ.
  expect([cows(), canAdd(), problem()]).toEqual([[], false, 'Cow 042 is on this form already.']);
  await enter('24');
  expect([cows(), canAdd(), problem()]).toEqual([['42', '24'], true, undefined]);

  await tap(fixture, 'Left back');
  await tap(fixture, 'Birth ID');
  // The area was taken off again just before, so it isn't the area that keeps this card
  // unfinished. Switching back to the number brings "24" back.
  expect([cows(), canAdd()]).toEqual([[], false]);
  await tap(fixture, 'Animal ID');
  expect([cows(), canAdd()]).toEqual([['42', '24'], true]);
});

it('asks before it removes a cow, whatever names her, and opens the next', async () => {
  const { fixture, form, confirm, enter, add, openCow } = await open();
  await enter('1');
  await add('2');
  await add('');
  await tap(fixture, 'Birth ID');
  for (const [part, text] of [
    ['Participant code', 'ABCD'],
    ['Year of birth', '19'],
    ['Number', '7'],
  ]) {
    // Takes the last match in the document, as the birth id belongs to the last card.
    const field = [...document.querySelectorAll<HTMLInputElement>(`[aria-label="${part}"]`)].at(-1)!;
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
  await fixture.whenStable();
  await tap(fixture, 'Remove Animal');
  // The dialog was answered with `undefined`, so the cow stays.
  expect(form.cards().map(cowOn)).toEqual(['1', '2', 'ABCD-19-7']);
  expect(confirm).toHaveBeenCalledWith(
    expect.objectContaining({ modalMessage: 'Are you sure you want to remove Cow ABCD-19-7?' }),
    true,
  );
  confirm.mockResolvedValue({ choice: 'Confirm' });
  await tap(fixture, 'Remove Animal');
  // No card follows the removed third one, so the one before it opens.
  expect([form.cards().map(cowOn), openCow()]).toEqual([['1', '2'], '2']);
});

it('shows how the cow on the card was treated before', async () => {
  const { fixture, form, enter, history } = await open([
    treated('407', { affectedAreas: ['Left Front', 'Right Back'] }),
    treated('407', { status: 'Withholding', treatmentStartDate: halfDay('1 Jun AM') }),
    treated('407', { status: 'Culled', treatmentStartDate: halfDay('1 May AM') }),
    treated('408', { status: 'Withholding', treatmentStartDate: halfDay('1 May AM'), amountPerDose: 1 }),
  ]);
  expect(await history()).toBeUndefined();
  await enter('407');
  // Of the four records, one belongs to cow 408 and the culled one is left out, which leaves two.
  expect(await history()).toEqual([
    'Recent Mastitis treatments, 2',
    'Mastitis, LF, RB, 2 tubes of Orbacef, Treating',
    'Mastitis, 2 tubes of Orbacef, In Withholding',
  ]);
  await enter('408');
  // Has the same status as the withheld treatment of 407, but began a month earlier, so by 5 June
  // she is ready to return.
  expect(await history()).toEqual([
    'Recent Mastitis treatments, 1',
    'Mastitis, 1 tube of Orbacef, Ready to Be Returned to Vat',
  ]);
  form.condition.set('Displaced Abomasum');
  await fixture.whenStable();
  // The name is cut after 15 characters. The heading stays with a count of 0, because the cow is
  // known and merely has no such treatments.
  expect(await history()).toEqual(['Recent Displaced Aboma.. treatments, 0']);
  await enter('');
  expect(await history()).toBeUndefined();
});
