/*
 * Takes a cow's number as digits and passes each entry on through `valueChange`; the text shown
 * comes back in through `value`. The cursor moves here on request, either through the element
 * handed out after the first render or through the `animalId:focus` event.
 */
import { afterNextRender, Component, type ElementRef, input, output, viewChild } from '@angular/core';

import { listen } from '@/core/events/listen';
import { cursor } from '@/components/form-field/cursor';
import { NumberPadDirective } from '@/components/form-field/number-pad.directive';

/** An animal's number on the farm. */
@Component({
  selector: 'app-animal-id',
  imports: [NumberPadDirective],
  template: `
    <label class="field" [class.wrong]="isWrong()">
      <span class="caption">Animal ID</span>
      <input
        #field
        numberPad
        type="tel"
        aria-required="true"
        [attr.aria-invalid]="isWrong()"
        [maxLength]="animalIdMaxLength"
        [value]="value() ?? ''"
        (input)="take(field)"
      />
    </label>
  `,
})
export class AnimalIdComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  readonly receivesFocus = input(false);
  readonly isWrong = input(false);
  readonly setFocusElement = output<HTMLElement>();

  private readonly moveCursor = cursor();
  protected readonly animalIdMaxLength = 5;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    afterNextRender(() => {
      if (!this.value()) this.setFocusElement.emit(this.field().nativeElement);
    });
    // The event names no particular field, so a field responds only if its parent lets it receive
    // the focus and it has no number yet.
    listen('animalId:focus', () => {
      if (this.receivesFocus() && !this.value()) this.setFocus();
    });
  }

  setFocus() {
    this.moveCursor(this.field().nativeElement);
  }

  protected take(field: HTMLInputElement) {
    const digits = field.value.replace(/\D/g, '');
    // Needed because the binding can't repair this: if "12" becomes "12a", "12" is emitted again,
    // `value` doesn't change and Angular leaves the "a" in place.
    if (digits !== field.value) field.value = digits;
    this.valueChange.emit(digits);
  }
}
