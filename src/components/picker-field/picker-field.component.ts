import { Component, type ElementRef, input, output, viewChild } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { onPageEntered } from '@/components/page-entered';

import { fieldAfter } from './field-after';

/**
 * Shows what was picked on a page of its own, and asks for that page. The answer comes back to whoever holds this
 * field, as an event.
 */
@Component({
  selector: 'app-picker-field',
  imports: [IconComponent],
  template: `
    <label class="field" (pointerdown)="isTouched = true">
      <span class="caption">{{ label() }}</span>
      <span class="text" aria-hidden="true">{{ text() }}</span>
      <input
        #shown
        class="unseen"
        readonly
        [value]="text() ?? ''"
        (focus)="$event.relatedTarget && ask()"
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
  /** One touch comes as a focus and a click, and gloves touch twice: for so long, one opening is enough. */
  readonly quietTime = input(500);
  readonly opened = output();

  private readonly shown = viewChild.required<ElementRef<HTMLInputElement>>('shown');
  protected isTouched = false;
  private quietUntil = 0;
  /** What it said when a keyboard or a screen reader left it for the picker. */
  private textBefore?: string | null;

  constructor() {
    onPageEntered(() => this.goOn());
  }

  protected ask() {
    const now = performance.now();
    const isQuiet = now < this.quietUntil;
    this.quietUntil = now + this.quietTime();
    // A page that is covered must not hold the focus.
    this.shown().nativeElement.blur();
    if (isQuiet) return;
    this.textBefore = this.isTouched ? undefined : (this.text() ?? null);
    this.isTouched = false;
    this.opened.emit();
  }

  /** After a choice the next field has the focus, else this one, unless the page itself has moved it. */
  private goOn() {
    const { textBefore } = this;
    this.textBefore = undefined;
    const field = this.shown().nativeElement;
    const focused = document.activeElement as HTMLElement | null;
    if (textBefore === undefined || field.closest('.ion-page')?.contains(focused)) return;
    // Coming from another field, the focus would open the next picker.
    focused?.blur();
    (textBefore === (this.text() ?? null) ? field : fieldAfter(field))?.focus();
  }
}
