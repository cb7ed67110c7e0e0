import { Component, DestroyRef, inject, input, numberAttribute, signal } from '@angular/core';

import { onKeyboardHeight } from '@/platform/keyboard';

/** Stands at the end of a form, so that its last fields can be scrolled up above the keyboard. */
@Component({
  selector: 'app-keyboard-spacer',
  template: '',
  host: { '[style.display]': "'block'", '[style.height.px]': 'keyboardHeight() || keyboardClosedHeight()' },
})
export class KeyboardSpacerComponent {
  readonly keyboardClosedHeight = input(0, { transform: numberAttribute });
  protected readonly keyboardHeight = signal(0);

  constructor() {
    inject(DestroyRef).onDestroy(onKeyboardHeight((height) => this.keyboardHeight.set(height)));
  }
}
