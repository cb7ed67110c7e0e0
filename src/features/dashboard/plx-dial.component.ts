/*
 * Draws one arc for each status, 30 degrees apart, and writes a count with its unit in the middle.
 * The look of an arc is found by its status text, while the computed signals derive both lines of
 * text from the same list. Without any supply they read "No" and "supply", otherwise for example
 * "3" and "mths".
 */
import { Component, computed, input } from '@angular/core';

/**
 * The first class sets the hue, and `pending` turns the filled arc into an outline. A status that
 * isn't listed gets no class, which leaves its arc invisible.
 */
const looks: Record<string, string> = {
  Achieved: 'achieved',
  'Not Achieved': 'missed',
  'Pending Achieved': 'achieved pending',
  'Pending Not Achieved': 'missed pending',
  'No Supply': 'none',
};

/** A ring of the season's months, June first, with the number of months whose milk results were achieved. */
@Component({
  selector: 'app-plx-dial',
  template: `
    <svg viewBox="0 0 73 73" role="img" [attr.aria-label]="count() + ' ' + unit()">
      <circle cx="36.5" cy="36.5" r="36" />
      @for (status of statuses(); track $index) {
        <path
          d="M49.46 11.19a28.62 28.62 0 0 0-11.53-3.1v-5A33.45 33.45 0 0 1 52 6.88z"
          [attr.class]="looks[status]"
          [attr.transform]="'rotate(' + $index * 30 + ' 36.5 36.5)'"
        />
      }
      <text x="36.5" [attr.y]="hasSupply() ? 39 : 36.5" [class.figure]="hasSupply()">{{ count() }}</text>
      <text x="36.5" [attr.y]="hasSupply() ? 50 : 48">{{ unit() }}</text>
    </svg>
  `,
  styles: `
    :host {
      display: block;
    }
    svg {
      display: block;
    }
    circle {
      fill: var(--card);
      stroke: var(--disabled);
    }
    path {
      fill: none;
    }
    .achieved {
      --hue: var(--secondary);
    }
    .missed {
      --hue: var(--primary-ink);
    }
    .none {
      --hue: var(--disabled);
    }
    [class] {
      fill: var(--hue);
    }
    .pending {
      fill: none;
      stroke: var(--hue);
    }
    text {
      fill: var(--ink-soft);
      font-size: 10.7px;
      font-weight: 700;
      text-anchor: middle;
      text-transform: uppercase;
    }
    .figure {
      fill: var(--ink);
      font-size: 24px;
    }
  `,
})
export class PlxDialComponent {
  /**
   * The index sets the angle, so a gap has to be filled with 'No Supply' to keep later months in
   * place. Twelve complete the ring.
   */
  readonly statuses = input.required<readonly string[]>();

  protected readonly looks = looks;
  /**
   * Also false for an empty list.
   */
  protected readonly hasSupply = computed(() => this.statuses().some((status) => status !== 'No Supply'));
  /**
   * Pending results don't count yet: 'Achieved' and 'Pending Achieved' together give "1 mth".
   */
  private readonly achieved = computed(
    () => this.statuses().filter((status) => status === 'Achieved').length,
  );
  protected readonly count = computed(() => (this.hasSupply() ? `${this.achieved()}` : 'No'));
  protected readonly unit = computed(() =>
    this.hasSupply() ? (this.achieved() === 1 ? 'mth' : 'mths') : 'supply',
  );
}
