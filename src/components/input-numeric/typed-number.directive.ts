import {
  booleanAttribute,
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';

import { NumberPadDirective } from '@/components/form-field/number-pad.directive';
import { FormStepDirective } from '@/components/record-form/form-step.directive';

import { numberIn, tooLong } from './digits';

interface TypedText {
  readonly typed: string;
  /** The page's value before the user typed. */
  readonly initial: string;
  /** The last value that the page got from `typed`. */
  readonly reported: string;
}

interface Asked {
  readonly held: string;
  readonly wholeDigits?: number;
  readonly decimals: number;
}

/**
 * The text box of a number. It shows the text as it was typed ("2.", "007") until the page has another number. With too
 * many digits, the page gets `""` and the form can't be saved, unless the number was stored like that.
 */
@Directive({
  selector: 'input[typedNumber]',
  exportAs: 'typedNumber',
  hostDirectives: [NumberPadDirective],
  host: {
    '[attr.inputmode]': "maxFractionalDigits() ? 'decimal' : 'numeric'",
    '[attr.aria-invalid]': 'fault() ? true : null',
    '[value]': 'text().typed',
    '(input)': 'take()',
    '(blur)': 'show(finished(text().typed))',
  },
})
export class TypedNumberDirective {
  readonly typedNumber = input<string | number | null>();
  readonly maxWholeDigits = input<number>();
  readonly maxFractionalDigits = input(0);
  readonly canBeNegative = input(false, { transform: booleanAttribute });
  /** `""` for a lone point or minus sign, and for too many digits. */
  readonly typed = output<string>();

  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly asked = computed<Asked>(() => ({
    held: String(this.typedNumber() ?? ''),
    wholeDigits: this.maxWholeDigits(),
    decimals: this.maxFractionalDigits(),
  }));
  protected readonly text = linkedSignal<Asked, TypedText>({
    source: this.asked,
    computation(asked, before) {
      const { held, wholeDigits, decimals } = asked;
      // Other limits mean that the field is for another number now.
      const isAsBefore = before?.source.wholeDigits === wholeDigits && before?.source.decimals === decimals;
      if (before && isAsBefore && isSameNumber(before.value.reported, held)) return before.value;
      return { typed: held, initial: held, reported: held };
    },
  });
  /** The message for a wrong number, or `""`. */
  readonly fault = computed(() => {
    const { typed, initial } = this.text();
    const { wholeDigits, decimals } = this.asked();
    return isSameNumber(typed, initial) ? '' : tooLong(typed, wholeDigits, decimals);
  });
  protected readonly finished = finished;

  constructor() {
    const forget = inject(FormStepDirective, { optional: true })?.watch(this.fault);
    if (forget) inject(DestroyRef).onDestroy(forget);
  }

  protected take() {
    const { value, selectionStart } = this.field;
    const text = numberIn(this.canBeNegative() ? value : value.replaceAll('-', ''));
    if (text !== value) {
      this.field.value = text;
      // Setting the value has moved the cursor to the end.
      this.field.setSelectionRange(selectionStart, selectionStart);
    }
    this.show(text);
    const reported = this.fault() ? '' : finished(text);
    this.text.update((text) => ({ ...text, reported }));
    this.typed.emit(reported);
  }

  protected show(typed: string) {
    this.text.update((text) => ({ ...text, typed }));
  }
}

function finished(text: string): string {
  return text.replace(/^-?\.?$|\.$/, '');
}

function isSameNumber(one: string, other: string): boolean {
  return Object.is(parseFloat(one), parseFloat(other));
}
