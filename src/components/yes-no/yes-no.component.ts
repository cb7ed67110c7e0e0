/*
 * Turns a row of two fixed options into a yes/no question. The answer comes in as `value` and
 * leaves through `valueChange`, narrowed to two words: whatever isn't 'Yes' goes out as 'No'.
 */
import { Component, computed, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { SelectButton } from '@/components/select-button-list/select-button';

@Component({
  selector: 'app-yes-no',
  imports: [ChoiceRowComponent],
  host: { role: 'group', '[attr.aria-label]': "label() + (required() ? ', required' : '')" },
  template: `
    <span class="label" aria-hidden="true">{{ label() }}</span>
    <app-choice-row
      [options]="options()"
      [value]="value()"
      (changed)="valueChange.emit($event === 'Yes' ? 'Yes' : 'No')"
    />
  `,
})
export class YesNoComponent {
  readonly label = input('');
  readonly required = input(false);
  readonly showNoButtonOnLeft = input(true);
  readonly value = input<string | null>();
  readonly valueChange = output<'Yes' | 'No'>();

  protected readonly options = computed(() => {
    const answers = [new SelectButton('No'), new SelectButton('Yes')];
    // `reverse` changes the array itself, so it has to be built anew in each run.
    return this.showNoButtonOnLeft() ? answers : answers.reverse();
  });
}
