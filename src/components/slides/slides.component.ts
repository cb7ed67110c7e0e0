/*
 * The scroll position decides which slide is current: `show` merely scrolls, and the scroll events
 * that follow set `current`, just as after a swipe by hand. The dots and `isLast` then follow from
 * that signal.
 */
import { Component, computed, contentChildren, ElementRef, model, viewChild } from '@angular/core';

import { SlideDirective } from './slide.directive';

/**
 * Slides to swipe through, each an `<app-slide>` or what has the attribute `appSlide`. A `<footer>` inside stays with all
 * of them.
 */
@Component({
  selector: 'app-slides',
  template: `
    <div class="track" #track (scroll)="scrolled()"><ng-content /></div>
    <div class="dots">
      @for (slide of slides(); track slide) {
        <button
          [class.on]="$index === current()"
          [attr.aria-current]="$index === current()"
          [attr.aria-label]="'Slide ' + ($index + 1) + ' of ' + slides().length"
          (click)="show($index)"
        ></button>
      }
    </div>
    <ng-content select="footer" />
  `,
  styleUrl: './slides.component.css',
})
export class SlidesComponent {
  /** Counts from 0. */
  readonly current = model(0);
  /**
   * Without slides this is false, as 0 is not -1.
   */
  readonly isLast = computed(() => this.current() === this.slides().length - 1);

  protected readonly slides = contentChildren<unknown, ElementRef<HTMLElement>>(SlideDirective, {
    read: ElementRef,
  });
  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');

  /**
   * On the last slide nothing moves, since the browser doesn't scroll past the end.
   */
  next(): void {
    this.show(this.current() + 1);
  }

  protected show(index: number) {
    const track = this.track().nativeElement;
    // Counts on slides as wide as the track: at 360 pixels, the slide with index 2 starts at 720.
    track.scrollTo({ left: index * track.clientWidth, behavior: 'smooth' });
  }

  protected scrolled() {
    const { scrollLeft, clientWidth } = this.track().nativeElement;
    // The nearer slide wins, so the dot changes halfway: at a width of 360, a position of 170
    // gives 0 and one of 190 gives 1.
    this.current.set(Math.round(scrollLeft / clientWidth));
  }
}
