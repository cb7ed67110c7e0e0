import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  numberAttribute,
  output,
  viewChild,
} from '@angular/core';
import { FormControl, type FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { FormField } from '@/components/form-field/form-field';
import { NumberPadDirective } from '@/components/form-field/number-pad.directive';
import { platformName } from '@/platform/phone';

import { InputService } from './input.service';

/** A number, cut to its limits while it is typed. */
@Component({
  selector: 'app-input-numeric',
  imports: [ReactiveFormsModule, NumberPadDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input
        #field
        numberPad
        [formControl]="control"
        [attr.inputmode]="allowDecimalInput() ? 'decimal' : 'numeric'"
        (input)="handleUpdate(field.value)"
        (change)="handleUpdate(field.value)"
      />
    </label>
  `,
})
export class InputNumericComponent extends FormField {
  readonly formGroup = input.required<FormGroup>();
  readonly name = input.required<string>();
  readonly label = input('');
  readonly storedValue = input<number | null>();
  readonly maxWholeDigits = input<number | undefined, unknown>(undefined, { transform: numberAttribute });
  readonly maxFractionalDigits = input(0, { transform: numberAttribute });
  readonly valueUpdated = output<number | null>();

  private readonly inputService = inject(InputService);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** Holds the text as typed until it means another number than the field may hold. */
  protected readonly control = new FormControl<string | number | null>('', Validators.required);
  protected readonly allowDecimalInput = computed(() => this.maxFractionalDigits() > 0);
  private entered: number | null = null;

  constructor() {
    super();
    effect(() => this.show(this.storedValue() ?? null));
  }

  protected override onInit() {
    if (!this.allowDecimalInput()) this.control.addValidators(Validators.pattern('[0-9]*'));
    this.show(this.storedValue() ?? null);
    this.formGroup().setControl(this.name(), this.control);
  }

  /** Moves the cursor into the field, but for iOS, where the keyboard would stay away. */
  setFocus() {
    if (platformName() !== 'ios') this.field().nativeElement.focus();
  }

  protected handleUpdate(text: string) {
    const isUnfinished = text === '.' && this.allowDecimalInput();
    const number = this.inputService.getNormalisedNumericInput(
      text.replaceAll('-', ''),
      this.maxWholeDigits(),
      this.maxFractionalDigits(),
    );
    this.entered = number;
    if (!Object.is(number, Number(text))) {
      this.control.setValue(number, { emitModelToViewChange: !isUnfinished });
    }
    this.valueUpdated.emit(number);
  }

  /** What the page hands back is what was just typed: an unfinished "1." stays as it is. */
  private show(number: number | null) {
    if (number === this.entered) return;
    this.entered = number;
    this.control.setValue(number);
  }
}
