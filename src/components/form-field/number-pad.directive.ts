import { Directive, ElementRef, inject } from '@angular/core';

import { showKeyboardBar } from '@/platform/keyboard';

import { AsTypedDirective } from './as-typed.directive';

/** An iPhone's number pad has no key that closes it. So the bar above the keyboard is shown, which has one. */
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
