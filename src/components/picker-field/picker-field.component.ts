import { Component, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/**
 * Shows what was picked on a page of its own, and asks for that page. The answer comes back to whoever holds this
 * field, as an event.
 */
@Component({
  selector: 'app-picker-field',
  imports: [IconComponent],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <span class="text" aria-hidden="true">{{ text() }}</span>
      <input
        #shown
        class="unseen"
        readonly
        [value]="text() ?? ''"
        (focus)="ask(shown)"
        (click)="ask(shown)"
      />
      <app-icon name="go" />
    </label>
  `,
  styles: `
    .text {
      overflow-wrap: anywhere;
    }
  `,
})
export class PickerFieldComponent {
  readonly label = input.required<string>();
  readonly text = input<string | null>();
  /** One touch comes as a focus and a click, and gloves touch twice: for so long, one opening is enough. */
  readonly quietTime = input(500);
  readonly opened = output();

  private quietUntil = 0;

  protected ask(shown: HTMLInputElement) {
    const now = performance.now();
    const isQuiet = now < this.quietUntil;
    this.quietUntil = now + this.quietTime();
    // Else the focus would come back to it with the page, and open the picker again.
    shown.blur();
    if (!isQuiet) this.opened.emit();
  }
}
