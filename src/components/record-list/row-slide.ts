import { signal } from '@angular/core';

import { pauseTaps } from '@/navigation/touches';

/** Movements shorter than this are a trembling finger. */
const slack = 8;

/**
 * Lets a finger push a row to either side, and leaves it there with what comes from the other: elements of the
 * classes "before" and "after" beside the row. How far it was pushed is told to the styles as `--aside`, and how long
 * the rest of the way takes as `--slide`.
 */
export class RowSlide {
  /** The row under the finger or standing open; only its actions need to be drawn. */
  readonly active = signal<string | undefined>(undefined);
  private element?: HTMLElement;
  private offset = 0;
  private wasMoved = false;

  /** To be called when a finger comes down on a row. */
  touch(down: PointerEvent, row: string): void {
    const element = down.currentTarget as HTMLElement;
    if (element !== this.element) this.close();
    this.element = element;
    this.active.set(row);
    this.wasMoved = false;
    const start = this.offset;
    const hand = new AbortController();
    const listen = (
      type: 'pointermove' | 'pointerup' | 'pointercancel',
      react: (event: PointerEvent) => void,
    ) => element.addEventListener(type, react, { signal: hand.signal });

    listen('pointermove', (event) => {
      // A mouse let go elsewhere only passes by.
      if (!event.buttons) return hand.abort();
      const across = event.clientX - down.clientX;
      if (!this.wasMoved) {
        if (Math.abs(across) < slack) return;
        this.wasMoved = true;
        pauseTaps();
        element.setPointerCapture(event.pointerId);
        this.place.style.setProperty('--slide', '0s');
      }
      this.moveTo(Math.max(-this.widthOf('after'), Math.min(start + across, this.widthOf('before'))));
    });
    listen('pointerup', () => {
      hand.abort();
      const open = this.offset > 0 ? this.widthOf('before') : -this.widthOf('after');
      const isHalfOpen = Math.abs(this.offset) > Math.abs(open) / 2;
      if (this.wasMoved && isHalfOpen) this.comeToRest(open);
      else if (this.wasMoved || !this.offset) this.close();
    });
    // The browser has taken the finger for scrolling.
    listen('pointercancel', () => {
      hand.abort();
      this.close();
    });
  }

  /** The tap that ends a push or closes an open row doesn't also open the record. */
  swallowsTap(): boolean {
    if (this.wasMoved) return true;
    if (!this.offset) return false;
    this.close();
    return true;
  }

  close(): void {
    const { element, offset } = this;
    if (!element) return;
    const leave = () => {
      if (this.element === element && !this.offset) this.active.set(undefined);
    };
    this.comeToRest(0);
    if (offset) this.place.addEventListener('transitionend', leave, { once: true });
    else leave();
  }

  private get place() {
    return this.element!.parentElement!;
  }

  private comeToRest(offset: number) {
    this.place.style.removeProperty('--slide');
    this.moveTo(offset);
  }

  private moveTo(offset: number) {
    this.offset = offset;
    this.place.style.setProperty('--aside', `${offset}px`);
  }

  private widthOf(side: 'before' | 'after'): number {
    return this.place.querySelector<HTMLElement>(`:scope > .${side}`)?.offsetWidth ?? 0;
  }
}
