import { afterNextRender, Component, type ElementRef, output, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';

import { TextField } from './text-field';

@Component({
  selector: 'app-input-text',
  imports: [ReactiveFormsModule, AsTypedDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input
        #field
        asTyped
        enterkeyhint="done"
        [name]="name()"
        [maxlength]="maxLength()"
        [formControl]="control"
        [attr.aria-required]="required()"
        (keyup.enter)="field.blur()"
      />
    </label>
  `,
})
export class InputTextComponent extends TextField {
  /** For pages that begin with this field, while nothing stands in it. */
  readonly setFocusElement = output<HTMLElement>();
  private readonly field = viewChild.required<ElementRef<HTMLElement>>('field');

  constructor() {
    super();
    afterNextRender(() => {
      if (!this.storedValue()) this.setFocusElement.emit(this.field().nativeElement);
    });
  }
}
