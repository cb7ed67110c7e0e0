/*
 * Measures the text that is put into it, and clips it to a number of lines with a button beneath
 * if it is longer. A resize observer keeps the measurement current when the width or the content
 * changes, while the button only flips the open state.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/** Shows the first lines of a long text, and the rest after a tap. */
@Component({
  selector: 'app-folded-text',
  imports: [IconComponent],
  template: `
    <div [class.folded]="isLong() && !isOpen()" [style.--lines]="lines()">
      <div #text><ng-content /></div>
    </div>
    @if (isLong()) {
      <button
        [attr.aria-label]="isOpen() ? 'Show less' : 'Show all'"
        [attr.aria-expanded]="isOpen()"
        (click)="isOpen.set(!isOpen())"
      >
        <app-icon [name]="isOpen() ? 'up' : 'down'" />
      </button>
    }
  `,
  styles: `
    :host {
      --icon: var(--icon-small);
      display: block;
      overflow-wrap: anywhere;
    }
    .folded {
      max-height: calc(var(--lines) * 1lh);
      overflow: hidden;
      mask-image: linear-gradient(#000 calc(100% - 1lh), transparent);
    }
    button {
      display: grid;
      place-items: center;
      width: 100%;
      min-height: var(--touch-low);
      margin-bottom: calc(-1 * var(--gap-3));
    }
  `,
})
export class FoldedTextComponent {
  readonly lines = input.required<number>();

  protected readonly isOpen = signal(false);
  /**
   * Until the first measurement the text counts as short, so it is shown whole and without a
   * button.
   */
  protected readonly isLong = signal(false);
  private readonly text = viewChild.required<ElementRef<HTMLElement>>('text');

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const text = this.text().nativeElement;
      // The inner element is observed, not the one that gets clipped, so folding doesn't change
      // the measured height.
      const observer = new ResizeObserver(() => {
        const line = parseFloat(getComputedStyle(text).lineHeight);
        // Half a line of tolerance absorbs rounding. With 3 lines of 20px the limit is 70px: 60px
        // stays whole, 80px is folded.
        this.isLong.set(text.offsetHeight > (this.lines() + 0.5) * line);
      });
      observer.observe(text);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}
