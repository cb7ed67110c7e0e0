import { Component, CUSTOM_ELEMENTS_SCHEMA, input, model, output } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-datetime.js';

// The framework's Angular wrapper of this one element would put all of Angular's forms into the first load.
defineCustomElement();

/** The calendar of the two date pages. Its dates and times are ISO texts without a zone, as a clock shows them. */
@Component({
  selector: 'app-date-picker',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `
    <h1>{{ title() }}</h1>
    <ion-datetime
      class="ion-focusable"
      size="cover"
      locale="en-NZ"
      hour-cycle="h12"
      [firstDayOfWeek]="0"
      [presentation]="minuteValues() ? 'date-time' : 'date'"
      [minuteValues]="minuteValues()"
      [min]="min()"
      [max]="max()"
      [value]="chosen()"
      (ionChange)="chosen.set($any($event).detail.value)"
    />
    <footer>
      <button class="link" (click)="canceled.emit()">Cancel</button>
      <button class="button" (click)="changed.emit()">Done</button>
    </footer>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--gap-2);
      padding: var(--gap-4) var(--gap-2);
    }
    @media (height <= 640px) {
      :host {
        padding-block: var(--gap-2);
      }
    }
    ion-datetime::part(calendar-day) {
      width: var(--touch-low);
      height: var(--touch-low);
      font-size: var(--text-control);
    }
    ion-datetime::part(month-year-button) {
      padding-inline: var(--gap-3) 0;
    }
    ion-datetime::part(navigation-button) {
      width: var(--touch-low);
      height: var(--touch-low);
      min-height: 0;
      font-size: var(--icon-small);
    }
    ion-datetime::part(time-button) {
      align-items: center;
      min-height: var(--touch-low);
    }
    h1 {
      font-size: var(--text-large);
      font-weight: 700;
      text-align: center;
    }
    footer {
      display: grid;
      grid-template-columns: 1fr 2fr;
      gap: var(--gap-3);
      padding-inline: var(--gap-2);
    }
  `,
})
export class DatePickerComponent {
  readonly title = input.required<string>();
  readonly chosen = model.required<string>();
  readonly min = input<string>();
  readonly max = input<string>();
  /** Asks for the time of day too, in these minutes. */
  readonly minuteValues = input<number[]>();
  readonly changed = output();
  readonly canceled = output();
}
