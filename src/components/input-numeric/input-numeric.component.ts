import { Component, effect, type ElementRef, input, numberAttribute, output, viewChild } from '@angular/core';
import { FormControl, type FormGroup, Validators } from '@angular/forms';

import { FormField } from '@/components/form-field/form-field';
import { platformName } from '@/platform/phone';

import { TypedNumberDirective } from './typed-number.directive';

/** A number, cut to its limits while it is typed. */
@Component({
  selector: 'app-input-numeric',
  imports: [TypedNumberDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input
        #field
        [typedNumber]="storedValue()"
        [maxWholeDigits]="maxWholeDigits()"
        [maxFractionalDigits]="maxFractionalDigits()"
        [attr.aria-required]="required()"
        (typed)="take($event)"
      />
    </label>
  `,
})
export class InputNumericComponent extends FormField {
  readonly formGroup = input.required<FormGroup>();
  readonly name = input.required<string>();
  readonly label = input('');
  /** Whether the form can't be saved without it. */
  readonly required = input(true);
  readonly storedValue = input<number | null>();
  readonly maxWholeDigits = input<number | undefined, unknown>(undefined, { transform: numberAttribute });
  readonly maxFractionalDigits = input(0, { transform: numberAttribute });
  readonly valueUpdated = output<number | null>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly control = new FormControl<number | null>(null, Validators.required);

  constructor() {
    super();
    effect(() => this.control.setValue(this.storedValue() ?? null));
  }

  protected override onInit() {
    this.control.setValue(this.storedValue() ?? null);
    this.formGroup().setControl(this.name(), this.control);
  }

  /** Moves the cursor into the field, but for iOS, where the keyboard would stay away. */
  setFocus() {
    if (platformName() !== 'ios') this.field().nativeElement.focus();
  }

  protected take(text: string) {
    const number = text ? Number(text) : null;
    this.control.setValue(number);
    this.valueUpdated.emit(number);
  }
}
