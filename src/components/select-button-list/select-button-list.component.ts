/*
 * Stores no answer itself: the answer and its description come in as inputs, and taps and typing
 * go out as outputs. The parent has to feed them back, since the field for the description appears
 * only once "Other" has returned as the value. Every row of buttons gets the same value.
 */
import { Component, computed, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { AsTypedDirective } from '@/components/form-field/as-typed.directive';

import { type SelectButton } from './select-button';

/** One answer among a few, with a description when the answer is "Other". */
@Component({
  selector: 'app-select-button-list',
  imports: [ChoiceRowComponent, AsTypedDirective],
  host: { role: 'group', '[attr.aria-label]': 'heard()' },
  template: `
    @if (label()) {
      <span class="label" aria-hidden="true">{{ label() }}</span>
    }
    @for (row of buttonRows(); track $index) {
      <app-choice-row [options]="row" [value]="value()" (chosen)="choose($event)" />
    }
    @if (value() === 'Other') {
      <label class="field">
        <span class="caption">{{ otherLabel() }}</span>
        <input
          #field
          asTyped
          aria-required="true"
          [maxLength]="otherMaxLength"
          [value]="description() ?? ''"
          (input)="descriptionChange.emit(field.value)"
        />
      </label>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-2);
    }
    .label {
      margin: 0;
    }
  `,
})
export class SelectButtonListComponent {
  readonly label = input('');
  readonly buttonRows = input.required<SelectButton[][]>();
  /**
   * Only adds to the name that a screen reader hears, as in "Outcome, required". Checking that
   * there is an answer is up to the parent.
   */
  readonly required = input(false);
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  readonly otherLabel = input<string>();
  /** The description of "Other". Another answer clears it. */
  readonly description = input<string | null>();
  readonly descriptionChange = output<string>();

  /** A group has no `aria-required`, so its name says it. */
  protected readonly heard = computed(() =>
    [this.label(), this.required() && 'required'].filter(Boolean).join(', '),
  );
  protected readonly otherMaxLength = 25;

  protected choose(value: string) {
    // The old description goes first, so whoever hears the new answer has already been told that
    // its text is gone. From "Other" with "Lo", a tap on "Died" emits "" and then "Died"; without
    // a description it emits "Died" alone. Another tap on "Other" keeps the text.
    if (value !== 'Other' && this.description()) this.descriptionChange.emit('');
    this.valueChange.emit(value);
  }
}
