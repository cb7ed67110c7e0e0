import { Component, computed, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { SelectButton } from '@/components/select-button-list/select-button';

/** A setting that is on or off. It shows what the page says and only reports taps. */
@Component({
  selector: 'app-on-off',
  imports: [ChoiceRowComponent],
  template: `
    <app-choice-row
      [options]="options()"
      [value]="value() ? 'on' : 'off'"
      (chosen)="changed.emit($event === 'on')"
    />
  `,
  styles: `
    :host {
      display: inline-block;
      min-width: calc(3 * var(--touch));
    }
  `,
})
export class OnOffComponent {
  readonly value = input(false);
  readonly onLabel = input('ON');
  readonly offLabel = input('OFF');
  readonly changed = output<boolean>();

  protected readonly options = computed(() => [
    new SelectButton('off', this.offLabel()),
    new SelectButton('on', this.onLabel()),
  ]);
}
