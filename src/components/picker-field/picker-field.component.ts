import { Component, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { isTypedIn, usesKeys } from '@/navigation/focus';

/** Shows a value that is picked on a page of its own. `tapped` asks the form to open that page. */
@Component({
  selector: 'app-picker-field',
  imports: [IconComponent],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <span class="text" aria-hidden="true">{{ text() }}</span>
      <!-- Nobody would tap what is only called read-only. -->
      <input
        class="unseen"
        readonly
        role="combobox"
        aria-controls=""
        aria-expanded="false"
        aria-haspopup="dialog"
        [value]="text() ?? ''"
        [attr.aria-required]="required()"
        [attr.aria-invalid]="text() && !isComplete() ? true : null"
        (focus)="cameByPhone($event) && ask()"
        (click)="ask()"
        (keydown.enter)="ask()"
        (keydown.space)="ask()"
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
  /** Whether the form can't be saved without it. */
  readonly required = input(true);
  /** Whether what was picked has all that the form needs. */
  readonly isComplete = input(true);
  /** One touch comes as a focus and a click, and gloves touch twice: for so long, one opening is enough. */
  readonly quietTime = input(500);
  readonly tapped = output();

  private quietUntil = 0;

  /** Opens the page when the phone's "next field" key focuses the field. The Tab key only passes by. */
  protected cameByPhone({ relatedTarget }: FocusEvent): boolean {
    return isTypedIn(relatedTarget) && !usesKeys();
  }

  protected ask() {
    const now = performance.now();
    const isQuiet = now < this.quietUntil;
    this.quietUntil = now + this.quietTime();
    if (!isQuiet) this.tapped.emit();
  }
}
