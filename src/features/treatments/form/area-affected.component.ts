import { Component, input, linkedSignal, output } from '@angular/core';

import { areas } from '@/records/herd-treatments/affected-areas';

/** The quarters of an udder, as they are seen from behind the cow. */
@Component({
  selector: 'app-area-affected',
  host: { role: 'group', '[attr.aria-label]': 'customLabel()' },
  template: `
    <span class="label" aria-hidden="true">{{ customLabel() }}</span>
    <div class="choices">
      @for (area of ['Left Front', 'Right Front', 'Left Back', 'Right Back']; track area) {
        <button
          type="button"
          class="choice"
          [class.on]="chosen().includes(area)"
          [attr.aria-pressed]="chosen().includes(area)"
          (click)="toggleAreaAffected(area)"
        >
          {{ area[0] + area.slice(1).toLowerCase() }}
        </button>
      }
    </div>
  `,
  styles: `
    .choice {
      flex-basis: 40%;
    }
  `,
})
export class AreaAffectedComponent {
  readonly customLabel = input('Area Affected');
  readonly value = input<readonly string[] | null>();
  readonly valueChange = output<string[]>();
  /** Kept here too: on a busy phone, the next tap may come before the form has returned the new `value`. */
  protected readonly chosen = linkedSignal(() => this.value() ?? []);

  protected toggleAreaAffected(toggled: string) {
    const isAffected = (area: string) => this.chosen().includes(area) !== (area === toggled);
    const chosen = [...areas.keys()].filter(isAffected);
    this.chosen.set(chosen);
    this.valueChange.emit(chosen);
  }
}
