import { Component, inject, input, output } from '@angular/core';

import { NumberPadDirective } from '@/components/form-field/number-pad.directive';
import { InputService } from '@/components/input-numeric/input.service';

/** What a thermometer or a watch shows, as it was typed. */
@Component({
  selector: 'app-reading',
  imports: [NumberPadDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input #field numberPad inputmode="decimal" [value]="value() ?? ''" (input)="take($event, field)" />
    </label>
    @if (hint()) {
      <p class="hint">{{ hint() }}</p>
    }
  `,
})
export class ReadingComponent {
  readonly label = input.required<string>();
  readonly hint = input<string | null>();
  readonly value = input<string | number | null>();
  readonly typed = output<string>();

  private readonly inputService = inject(InputService);

  protected take(event: Event, field: HTMLInputElement) {
    this.inputService.normaliseFloatInput(event);
    this.typed.emit(field.value);
  }
}
