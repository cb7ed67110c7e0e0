import { signal } from '@angular/core';

import { pauseTaps } from '@/navigation/touches';

/** In pixels. Shorter movements are a trembling finger. */
const slack = 8;

/**
 * Lets the user slide a row to either side, where it stays and shows its actions: elements of the classes "before" and
 * "after" beside the row. The styles get the distance as `--aside`, and the duration of the rest of the way as
 * `--slide`.
 */
export class RowSlide {
  /** The row that is open or under the finger. Only its actions are drawn. */
  readonly active = signal<string | undefined>(undefined);
  private element?: HTMLElement;
  private offset = 0;
  private wasMoved = false;

  /** Call it when a finger comes down on a row. */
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
      // The mouse button was released outside the row.
      if (!event.buttons) return hand.abort();
      const across = event.clientX - down.clientX;
      if (!this.wasMoved) {
        if (Math.abs(across) < slack) return;
        this.wasMoved = true;
        pauseTaps();
        element.setPointerCapture(event.pointerId);
        this.container.style.setProperty('--slide', '0s');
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
    // The browser scrolls instead.
    listen('pointercancel', () => {
      hand.abort();
      this.close();
    });
  }

  /** Returns true for a tap that ends a slide or closes an open row: it must not open the record as well. */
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
    if (offset) this.container.addEventListener('transitionend', leave, { once: true });
    else leave();
  }

  private get container() {
    return this.element!.parentElement!;
  }

  private comeToRest(offset: number) {
    this.container.style.removeProperty('--slide');
    this.moveTo(offset);
  }

  private moveTo(offset: number) {
    this.offset = offset;
    this.container.style.setProperty('--aside', `${offset}px`);
  }

  private widthOf(side: 'before' | 'after'): number {
    return this.container.querySelector<HTMLElement>(`:scope > .${side}`)?.offsetWidth ?? 0;
  }
}
