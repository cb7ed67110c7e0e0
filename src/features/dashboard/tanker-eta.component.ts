/*
 * Shows the day and time of the next tanker, or a note that none is scheduled.
 */
import { Component, computed, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { formatDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';

@Component({
  selector: 'app-tanker-eta',
  imports: [IconComponent],
  template: `
    <app-icon name="tanker" />
    <span>
      @if (timestamp()) {
        Tanker ETA: {{ day() }} <b>{{ time() }}</b>
      } @else {
        Next tanker not scheduled yet
      }
    </span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--gap-3);
      color: var(--ink-soft);
    }
    b {
      font-weight: 600;
    }
  `,
})
export class TankerEtaComponent {
  /**
   * `null` and `undefined` both lead to the note.
   */
  readonly timestamp = input<Moment | null>();
  /**
   * Computed signals run only when read, and the template reads these two only if there is a
   * timestamp, so the `!` holds.
   */
  protected readonly day = computed(() => formatDate(this.timestamp()!, 'D MMM'));
  protected readonly time = computed(() => formatDate(this.timestamp()!, 'h:mma'));
}
