import { Component, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/** A date that a tap changes, its label above it. */
@Component({
  selector: 'app-date-box',
  imports: [IconComponent],
  template: `
    @if (label()) {
      <span class="label" aria-hidden="true">{{ label() }}</span>
    }
    <button
      type="button"
      class="choice"
      [attr.aria-label]="label() + ' ' + (spoken() || date())"
      (click)="tapped.emit()"
    >
      <app-icon name="calendar" />
      <span class="date">{{ date() }}</span>
    </button>
  `,
  styles: `
    .choice {
      --icon: var(--icon-small);
      width: 100%;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class DateBoxComponent {
  readonly label = input('');
  readonly date = input('');
  /** The date for screen readers, if it is written in numbers. */
  readonly spoken = input('');
  readonly tapped = output();
}
