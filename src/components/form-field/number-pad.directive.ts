import { Directive, ElementRef, inject } from '@angular/core';

import { showKeyboardBar } from '@/platform/keyboard';

import { AsTypedDirective } from './as-typed.directive';

/** A phone's number pad may have no key that closes it: there the bar above the keyboard has to. */
@Directive({
  selector: 'input[numberPad]',
  hostDirectives: [AsTypedDirective],
  host: {
    enterkeyhint: 'done',
    '(focus)': 'showBar(true)',
    '(blur)': 'showBar(false)',
    '(keydown.enter)': 'close()',
  },
})
export class NumberPadDirective {
  private readonly element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  protected readonly showBar = showKeyboardBar;

  protected close() {
    this.element.blur();
  }
}
