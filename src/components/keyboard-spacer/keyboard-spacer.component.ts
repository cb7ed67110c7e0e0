import { Component, computed, DestroyRef, inject, input, numberAttribute, signal } from '@angular/core';

import { onKeyboardHeight } from '@/platform/keyboard';

/** Stands at the end of a form, so that its last fields can be scrolled up above the keyboard. */
@Component({
  selector: 'app-keyboard-spacer',
  template: '',
  host: { '[style.display]': "'block'", '[style.height]': 'height()' },
})
export class KeyboardSpacerComponent {
  readonly keyboardClosedHeight = input(0, { transform: numberAttribute });
  private readonly keyboardHeight = signal(0);
  /** As high as what the keyboard covers. Most phones shorten the whole page instead, and then that is nothing. */
  protected readonly height = computed(
    () => `max(${this.keyboardClosedHeight()}px, 100dvh - ${screen.height - this.keyboardHeight()}px)`,
  );

  constructor() {
    inject(DestroyRef).onDestroy(onKeyboardHeight((height) => this.keyboardHeight.set(height)));
  }
}
