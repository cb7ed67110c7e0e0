import { Component, input, linkedSignal, output } from '@angular/core';

import { type SelectButton } from '@/components/select-button-list/select-button';

/** A few answers side by side, of which one is chosen. */
@Component({
  selector: 'app-choice-row',
  host: { class: 'choices' },
  template: `
    @for (option of options(); track $index) {
      <button
        type="button"
        class="choice"
        [class]="option.bg"
        [class.on]="option.value === value()"
        [attr.aria-label]="option.value ? null : 'No answer'"
        [attr.aria-pressed]="option.value === value()"
        (click)="choose(option.value)"
      >
        {{ option.label || option.value }}
      </button>
    }
  `,
  styles: `
    .choice.bg-transparent {
      background: none;
      box-shadow: none;
    }
  `,
})
export class ChoiceRowComponent {
  readonly options = input.required<SelectButton[]>();
  readonly value = input<string | null>();
  /** Each tap: one on the chosen answer makes sure of what was only proposed. */
  readonly chosen = output<string>();
  /** Only another answer: for questions on which others depend. */
  readonly changed = output<string>();

  /** On a busy phone, the next tap may come before the page has returned the new `value`. */
  private readonly latest = linkedSignal(() => this.value());

  protected choose(value: string) {
    this.chosen.emit(value);
    if (value !== this.latest()) this.changed.emit(value);
    this.latest.set(value);
  }
}
