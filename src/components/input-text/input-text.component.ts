/*
 * Shows the page's value in a box of one line and emits the whole text at each input. It keeps no
 * copy of its own, so the page has to hand the text back through `value`. Enter leaves the field.
 */
import { afterNextRender, Component, type ElementRef, output, viewChild } from '@angular/core';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';

import { TextField } from './text-field';

@Component({
  selector: 'app-input-text',
  imports: [AsTypedDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input
        #field
        asTyped
        enterkeyhint="done"
        [maxLength]="maxLength()"
        [value]="value() ?? ''"
        [attr.aria-required]="required()"
        (input)="valueChange.emit(field.value)"
        (keydown.enter)="field.blur()"
      />
    </label>
  `,
})
export class InputTextComponent extends TextField {
  /** Emits the field once it is drawn, if it is empty: a page may begin with it. */
  readonly setFocusElement = output<HTMLElement>();
  private readonly field = viewChild.required<ElementRef<HTMLElement>>('field');

  constructor() {
    super();
    // The box doesn't exist yet in the constructor, nor is the value set. This runs once, so a
    // field emptied later doesn't ask for the focus again.
    afterNextRender(() => {
      if (!this.value()) this.setFocusElement.emit(this.field().nativeElement);
    });
  }
}
