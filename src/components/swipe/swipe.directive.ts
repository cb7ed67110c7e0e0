import { Directive, output } from '@angular/core';

const shortest = 60;

/** Emits 1 after a swipe to the left (next), and -1 after one to the right (back). */
@Directive({
  selector: '[swiped]',
  host: {
    '[style.touch-action]': "'pan-y'",
    '(pointerdown)': 'start = $event',
    '(pointerup)': 'end($event)',
    '(pointercancel)': 'start = undefined',
  },
})
export class SwipeDirective {
  readonly swiped = output<1 | -1>();
  protected start?: PointerEvent;

  protected end({ clientX, clientY }: PointerEvent) {
    const { start } = this;
    this.start = undefined;
    // In a text field, the same movement selects words.
    if (!start || (start.target as Element).matches('input, textarea')) return;
    const across = clientX - start.clientX;
    if (Math.abs(across) < Math.max(shortest, 2 * Math.abs(clientY - start.clientY))) return;
    this.swiped.emit(across < 0 ? 1 : -1);
  }
}
