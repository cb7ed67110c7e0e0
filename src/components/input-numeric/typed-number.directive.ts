import { booleanAttribute, Directive, ElementRef, inject, input, linkedSignal, output } from '@angular/core';

import { NumberPadDirective } from '@/components/form-field/number-pad.directive';

import { InputService } from './input.service';

/** The text box of a number, which stands there as it is typed for as long as it says what the page holds. */
@Directive({
  selector: 'input[typedNumber]',
  hostDirectives: [NumberPadDirective],
  host: {
    '[attr.inputmode]': "maxFractionalDigits() ? 'decimal' : 'numeric'",
    '[value]': 'text()',
    '(input)': 'take()',
    '(blur)': 'text.set(finished(text()))',
  },
})
export class TypedNumberDirective {
  readonly typedNumber = input.required<string | number | null | undefined>();
  readonly maxWholeDigits = input<number>();
  readonly maxFractionalDigits = input(0);
  readonly canBeNegative = input(false, { transform: booleanAttribute });
  /** Empty while there is no more than a point or a minus sign. */
  readonly typed = output<string>();

  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly inputService = inject(InputService);
  protected readonly text = linkedSignal<string, string>({
    source: () => String(this.typedNumber() ?? ''),
    computation: (held, before) => (before && isSameNumber(before.value, held) ? before.value : held),
  });
  protected readonly finished = finished;

  protected take() {
    const { value, selectionStart } = this.field;
    const text = this.inputService.stripNumericString(
      this.canBeNegative() ? value : value.replaceAll('-', ''),
      this.maxWholeDigits(),
      this.maxFractionalDigits(),
    );
    if (text !== value) {
      this.field.value = text;
      // Who types in the middle goes on there.
      this.field.setSelectionRange(selectionStart, selectionStart);
    }
    this.text.set(text);
    this.typed.emit(finished(text));
  }
}

function finished(text: string): string {
  return text.replace(/^-?\.?$|\.$/, '');
}

function isSameNumber(one: string, other: string): boolean {
  return Object.is(parseFloat(one), parseFloat(other));
}
