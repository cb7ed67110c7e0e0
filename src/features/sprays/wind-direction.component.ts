/*
 * Lays out the entries of the compass list as a grid with three columns, so their order in that
 * list is their place on the screen. The entry without a name lands in the middle, where its
 * button clears the answer with null and holds the arrow. No answer is kept here: a tap only
 * emits, and the marked button and the arrow follow once the parent passes the new value back.
 */
import { Component, computed, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

import { compass } from './wind';

/** A compass. Its arrow points to where the wind blows. */
@Component({
  selector: 'app-wind-direction',
  imports: [IconComponent],
  host: { role: 'group', '[attr.aria-label]': 'label' },
  template: `
    <span class="label" aria-hidden="true">{{ label }}</span>
    <div class="compass">
      @for (point of points; track point.from) {
        @if (point.from) {
          <button
            type="button"
            class="choice"
            [class.on]="point.from === value()"
            [attr.aria-label]="point.from"
            [attr.aria-pressed]="point.from === value()"
            (click)="valueChange.emit(point.from)"
          >
            {{ point.initials }}
          </button>
        } @else {
          <button type="button" aria-label="No answer" (click)="valueChange.emit(null)">
            @if (turn() !== undefined) {
              <app-icon drawing="M12 21V4M6 10l6-6 6 6" [style.rotate.deg]="turn()" />
            }
          </button>
        }
      }
    </div>
  `,
  styles: `
    .compass {
      --icon: 56px;
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      grid-auto-rows: clamp(64px, 11vh, 96px);
      gap: var(--gap-2);
    }
    button {
      display: grid;
      place-items: center;
      color: var(--secondary-ink);
    }
    .choice {
      font-size: var(--text-strong);
    }
    .choice:not(.on) {
      color: var(--ink);
    }
  `,
})
export class WindDirectionComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string | null>();

  protected readonly label = 'Wind Direction (Direction wind is coming from)';
  /**
   * Dropping small letters and spaces leaves the capitals: "North West" becomes "NW".
   */
  protected readonly points = compass.map(({ from }) => ({ from, initials: from.replace(/[a-z ]/g, '') }));
  /**
   * An empty value must not match the middle entry, which would draw its arrow with turn 0. South
   * has turn 0 as well, so the template has to compare with undefined.
   */
  protected readonly turn = computed(() => compass.find(({ from }) => from && from === this.value())?.turn);
}
