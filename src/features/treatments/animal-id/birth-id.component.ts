/*
 * Edits a birth id as three separate inputs and reports it as one string. Typing cleans the part,
 * stores it in `texts`, emits the joined id and may move the cursor on. The parent's answer comes
 * back through `value`, and `texts` is rebuilt from it only if it differs from what the typed
 * parts already mean.
 */
import { Component, type ElementRef, input, linkedSignal, output, signal, viewChildren } from '@angular/core';

import { listen } from '@/core/events/listen';
import { cursor } from '@/components/form-field/cursor';
import { NumberPadDirective } from '@/components/form-field/number-pad.directive';

/**
 * The order is that of the id between its hyphens, and the index is shared by `texts`, `fields`
 * and the template. The patterns need their `g` flag, or only the first unwanted character would
 * go.
 */
const parts = [
  { label: 'Participant code', hint: 'PTPT', length: 4, unwanted: /[^a-z]/gi, keyboard: 'text' },
  { label: 'Year of birth', hint: 'YY', length: 2, unwanted: /\D/g, keyboard: 'numeric' },
  { label: 'Number', hint: 'NNNN', length: 4, unwanted: /\D/g, keyboard: 'numeric' },
];

/** An animal's birth id: "ABCD-19-123". The focus moves to the next part when one is full. */
@Component({
  selector: 'app-birth-id',
  imports: [NumberPadDirective],
  template: `
    <div
      class="field"
      [class.wrong]="isWrong()"
      role="group"
      aria-label="Birth ID"
      (focusin)="isEntered.set(true)"
      (focusout)="isEntered.set(false)"
    >
      <span class="caption" aria-hidden="true">Birth ID</span>
      <span class="parts">
        @for (part of parts; track part.hint; let index = $index) {
          @if (index) {
            <span aria-hidden="true">{{ isEntered() || texts().join('') ? '-' : '' }}</span>
          }
          <input
            #field
            numberPad
            autocapitalize="characters"
            aria-required="true"
            [attr.aria-invalid]="isWrong()"
            [attr.aria-label]="part.label"
            [attr.inputmode]="part.keyboard"
            [maxLength]="part.length"
            [placeholder]="isEntered() ? part.hint : ''"
            [value]="texts()[index]"
            (focus)="beginAtTheBeginning(field)"
            (input)="enter(index, field)"
            (keydown.backspace)="goBack(index, field)"
          />
        }
      </span>
    </div>
  `,
  styles: `
    .parts {
      display: grid;
      grid-template-columns: minmax(2.9em, 3.6em) auto 1.4em auto minmax(2.4em, 1fr);
      gap: var(--gap-1);
    }
    input {
      text-transform: uppercase;
    }
  `,
})
export class BirthIdComponent {
  /** `''` if it is incomplete, `null` if it is empty. */
  readonly value = input<string | null>();
  readonly valueChange = output<string | null>();
  readonly receivesFocus = input(false);
  readonly isWrong = input(false);

  protected readonly parts = parts;
  /** Kept as typed, as long as they match `value`. */
  protected readonly texts = linkedSignal<string | null, string[]>({
    // A missing value becomes `null`, which is also what `birthIdFrom` gives for empty parts, so
    // the two can be compared.
    source: () => this.value() ?? null,
    // After "abcd" and "19" the parent gets and returns `''`. The typed parts also give `''`, so
    // they stay; splitting `''` would wipe them. Another id, such as "ABCD-19-123", is split into
    // its parts.
    computation: (id, before) =>
      before && birthIdFrom(before.value) === id
        ? before.value
        : parts.map((_, index) => id?.split('-')[index] ?? ''),
  });
  protected readonly isEntered = signal(false);
  private readonly moveCursor = cursor();
  private readonly fields = viewChildren<ElementRef<HTMLInputElement>>('field');

  constructor() {
    listen('birthId:focus', () => {
      if (this.receivesFocus() && !birthIdFrom(this.texts())) this.setFocus();
    });
  }

  setFocus(index = 0) {
    this.moveCursor(this.fields()[index].nativeElement);
  }

  protected beginAtTheBeginning(field: HTMLInputElement) {
    // A dialog above the page has already taken the focus.
    if (document.activeElement !== field) return;
    // While nothing is entered, a tap on the year or number leads to the participant code.
    if (!this.texts().join('')) this.setFocus();
  }

  protected enter(index: number, field: HTMLInputElement) {
    const { unwanted, length } = parts[index];
    const text = field.value.replace(unwanted, '').slice(0, length);
    if (text !== field.value) field.value = text;
    this.texts.update((texts) => texts.with(index, text));
    // Comes after the update, since the id is built from the new `texts`.
    this.valueChange.emit(birthIdFrom(this.texts()));
    // The cursor must be at the end too, so correcting a letter in the middle of a full part
    // doesn't jump to the next one.
    const isFull = text.length === length && field.selectionStart === length;
    if (isFull && index < parts.length - 1) this.setFocus(index + 1);
  }

  protected goBack(index: number, field: HTMLInputElement) {
    // The key arrives before the character is deleted: the backspace that empties a part stays
    // there, and the next one goes back.
    if (index && !field.value) this.setFocus(index - 1);
  }
}

/**
 * Gives `null` if all parts are empty and `''` if they don't make a whole id. "abc", "19", "7"
 * becomes "ABC-19-7", while "ab", "19", "7" gives `''`, as the code needs three or four letters.
 */
function birthIdFrom(texts: readonly string[]): string | null {
  if (!texts.join('')) return null;
  const id = texts.join('-').toUpperCase();
  return /^[A-Z]{3,4}-\d{2}-\d{1,4}$/.test(id) ? id : '';
}
