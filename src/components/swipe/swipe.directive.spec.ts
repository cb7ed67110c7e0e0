/*
 * Each case draws a finger over a small page with two pointer events and checks what the directive
 * emits.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { SwipeDirective } from './swipe.directive';

@Component({
  imports: [SwipeDirective],
  template: `<div (swiped)="swipes.push($event)">
    <p></p>
    <textarea></textarea>
  </div>`,
})
class Page {
  readonly swipes: number[] = [];
}

// A swipe needs 60 pixels across, and twice as many across as down: 90 by 20 passes, but 90 by 60
// would need 120.
it.each([
  ['to the left', 'p', -90, 20, [1]],
  ['to the right', 'p', 90, -20, [-1]],
  ['only a little', 'p', -40, 0, []],
  ['down the page', 'p', -90, 60, []],
  ['over a text that is being written', 'textarea', -90, 0, []],
])('hears a finger that is drawn %s: %s by %i, %i', (_, element, across, down, swipes) => {
  const fixture = TestBed.createComponent(Page);
  fixture.detectChanges();
  const target = (fixture.nativeElement as Element).querySelector(element)!;
  // The events must bubble, since the directive listens on the `div` around the target.
  const touch = (type: string, clientX: number, clientY: number) =>
    target.dispatchEvent(new PointerEvent(type, { clientX, clientY, bubbles: true }));
  touch('pointerdown', 200, 200);
  touch('pointerup', 200 + across, 200 + down);
  expect(fixture.componentInstance.swipes).toEqual(swipes);
});
