/*
 * Turns a boolean into a choice between two labelled buttons and back. The template maps `value`
 * to the option `'on'` or `'off'`, and maps the option that comes back to a boolean for
 * `valueChange`.
 */
import { Component, computed, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { SelectButton } from '@/components/select-button-list/select-button';

/** A setting that is on or off. It only reports another answer: the page changes the value. */
@Component({
  selector: 'app-on-off',
  imports: [ChoiceRowComponent, MarkedTextComponent],
  host: { role: 'group', '[attr.aria-label]': 'label()' },
  template: `
    <app-marked-text class="label" aria-hidden="true" [text]="label()" />
    <app-choice-row
      [options]="options()"
      [value]="value() === undefined ? '' : value() ? 'on' : 'off'"
      (changed)="valueChange.emit($event === 'on')"
    />
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class OnOffComponent {
  /**
   * Names the group for screen readers. The visible copy is hidden from them, so it isn't read
   * twice.
   */
  readonly label = input.required<string>();
  /**
   * While it is undefined, the row gets `''`, which matches neither option: the question is still
   * unanswered, not off.
   */
  readonly value = input<boolean>();
  readonly onLabel = input('ON');
  readonly offLabel = input('OFF');
  readonly valueChange = output<boolean>();

  /**
   * The values `'off'` and `'on'` must stay in step with the template, which compares with them.
   * Only the labels may vary.
   */
  protected readonly options = computed(() => [
    new SelectButton('off', this.offLabel()),
    new SelectButton('on', this.onLabel()),
  ]);
}
