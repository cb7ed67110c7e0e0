import { Component, computed, DestroyRef, inject, input, numberAttribute, signal } from '@angular/core';

import { onKeyboardHeight } from '@/platform/keyboard';

/** Room at the end of a form, so that its last fields can be scrolled up above the keyboard. */
@Component({
  selector: 'app-keyboard-spacer',
  template: '',
  host: { '[style.display]': "'block'", '[style.height]': 'height()' },
})
export class KeyboardSpacerComponent {
  readonly keyboardClosedHeight = input(0, { transform: numberAttribute });
  private readonly keyboardHeight = signal(0);
  /** The height that the keyboard covers. 0 on most phones: they shorten the page instead. */
  protected readonly height = computed(
    () => `max(${this.keyboardClosedHeight()}px, 100dvh - ${screen.height - this.keyboardHeight()}px)`,
  );

  constructor() {
    inject(DestroyRef).onDestroy(onKeyboardHeight((height) => this.keyboardHeight.set(height)));
  }
}
