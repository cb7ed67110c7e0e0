import { Directive, output } from '@angular/core';

const shortest = 60;

/** Tells when a finger is drawn across: on to what comes next (1), or back (-1). Up and down it scrolls. */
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
    // In a text, it marks words.
    if (!start || (start.target as Element).matches('input, textarea')) return;
    const across = clientX - start.clientX;
    if (Math.abs(across) < Math.max(shortest, 2 * Math.abs(clientY - start.clientY))) return;
    this.swiped.emit(across < 0 ? 1 : -1);
  }
}
