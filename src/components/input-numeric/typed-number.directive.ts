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
  /** What the page had before anybody typed. */
  readonly given: string;
  /** What the page was told. */
  readonly told: string;
}

interface Asked {
  readonly held: string;
  readonly wholeDigits?: number;
  readonly decimals: number;
}

/**
 * The text box of a number, which stands there as it was typed until the page holds another one. One with too many digits
 * counts as none, and keeps its form waiting; what was stored may stay as it is.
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
  /** Empty while there is no more than a point or a minus sign, or too much. */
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
      // With other limits, the page asks for another number.
      const isAsBefore = before?.source.wholeDigits === wholeDigits && before?.source.decimals === decimals;
      if (before && isAsBefore && isSameNumber(before.value.told, held)) return before.value;
      return { typed: held, given: held, told: held };
    },
  });
  /** In words. */
  readonly fault = computed(() => {
    const { typed, given } = this.text();
    const { wholeDigits, decimals } = this.asked();
    return isSameNumber(typed, given) ? '' : tooLong(typed, wholeDigits, decimals);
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
      // Who types in the middle goes on there.
      this.field.setSelectionRange(selectionStart, selectionStart);
    }
    this.show(text);
    const told = this.fault() ? '' : finished(text);
    this.text.update((text) => ({ ...text, told }));
    this.typed.emit(told);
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
