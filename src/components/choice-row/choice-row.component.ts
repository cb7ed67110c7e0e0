import { Component, input, output } from '@angular/core';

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
        (click)="chosen.emit(option.value)"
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
  readonly chosen = output<string>();
}
