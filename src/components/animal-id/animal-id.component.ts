/*
 * Offers a required, digits-only input whose control joins the form that the parent passes in.
 * Once set up, the control reports its changes through `animalIdUpdated` and then takes the stored
 * number, if there is one. Typing runs through `keepDigits`, while `setFocus` serves both the
 * parent and the `animalId:focus` event.
 */
import { afterNextRender, Component, type ElementRef, input, output, viewChild } from '@angular/core';
import { FormControl, type FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { listen } from '@/core/events/listen';
import { cursor } from '@/components/form-field/cursor';
import { FormField } from '@/components/form-field/form-field';
import { NumberPadDirective } from '@/components/form-field/number-pad.directive';

/** The number that a farm knows an animal by. */
@Component({
  selector: 'app-animal-id',
  imports: [ReactiveFormsModule, NumberPadDirective],
  template: `
    <label class="field">
      <span class="caption">Animal ID</span>
      <input
        #field
        numberPad
        type="tel"
        aria-required="true"
        [formControl]="control"
        [maxlength]="animalIdMaxLength"
        (input)="keepDigits()"
      />
    </label>
  `,
})
export class AnimalIdComponent extends FormField {
  readonly formGroup = input.required<FormGroup>();
  readonly storedAnimalId = input<string | null>();
  readonly receivesFocus = input(false);
  readonly animalIdUpdated = output<string>();
  readonly setFocusElement = output<HTMLElement>();

  private readonly moveCursor = cursor();
  protected readonly animalIdMaxLength = 5;
  protected readonly control = new FormControl('', { nonNullable: true, validators: Validators.required });
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    super();
    afterNextRender(() => {
      // The input element exists only after rendering. An animal that already has a stored number
      // doesn't ask for the focus.
      if (!this.storedAnimalId()) this.setFocusElement.emit(this.field().nativeElement);
    });
    listen('animalId:focus', () => {
      // A field that already holds a valid number ignores the event, even if it may receive the
      // focus.
      if (this.receivesFocus() && this.control.invalid) this.setFocus();
    });
  }

  protected override onInit() {
    this.formGroup().setControl('animalId', this.control);
    this.reportChanges(this.control, (id) => this.animalIdUpdated.emit(id));
    const stored = this.storedAnimalId();
    if (stored) this.control.setValue(stored);
  }

  setFocus() {
    this.moveCursor(this.field().nativeElement);
  }

  protected keepDigits() {
    // "12a4" becomes "124". The value is set only if something was removed, since setting it
    // writes to the input and reports a change once more.
    const digits = this.control.value.replace(/\D/g, '');
    if (digits !== this.control.value) this.control.setValue(digits);
  }
}
