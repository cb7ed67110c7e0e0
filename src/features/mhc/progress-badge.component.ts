import { Component, computed, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/** How many checks of a month or a group are done: grey for none, amber for some, green for all. */
@Component({
  selector: 'app-progress-badge',
  imports: [IconComponent],
  template: `
    <span class="badge" [class]="state()">
      @if (state() === 'completed') {
        <app-icon name="check" />
      }
      {{ done() }}/{{ total() }}
    </span>
  `,
  styles: `
    .badge {
      --icon: 14px;
      display: flex;
      align-items: center;
      gap: var(--gap-1);
      font-variant-numeric: tabular-nums;
    }
    .completed {
      --badge: var(--secondary-pale);
      --badge-ink: var(--secondary-ink);
    }
    .in-progress {
      --badge: var(--warning);
      --badge-ink: var(--ink);
    }
  `,
})
export class ProgressBadgeComponent {
  readonly done = input.required<number>();
  readonly total = input.required<number>();
  /** Green: the others don't have to be done. */
  readonly isClosed = input(false);

  protected readonly state = computed(() => {
    if (this.isClosed() || this.done() === this.total()) return 'completed';
    return this.done() ? 'in-progress' : '';
  });
}
