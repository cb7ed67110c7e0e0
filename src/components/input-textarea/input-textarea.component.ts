import { Component, type ElementRef, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';
import { valueOf } from '@/components/form-field/form-signals';
import { TextField } from '@/components/input-text/text-field';

/** Starts one line high and grows with its text. */
@Component({
  selector: 'app-input-textarea',
  imports: [ReactiveFormsModule, AsTypedDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <span class="growing" [attr.data-text]="text()">
        <textarea
          #area
          asTyped
          rows="1"
          [name]="name()"
          [maxlength]="maxLength()"
          [formControl]="control"
          [attr.aria-required]="required()"
          (focus)="moveCaretToEnd(area)"
        ></textarea>
      </span>
    </label>
  `,
})
export class InputTextareaComponent extends TextField {
  protected readonly text = valueOf(this.control);
  private readonly area = viewChild.required<ElementRef<HTMLTextAreaElement>>('area');

  setFocus() {
    this.area().nativeElement.focus();
  }

  protected moveCaretToEnd(area: HTMLTextAreaElement) {
    setTimeout(() => area.setSelectionRange(area.value.length, area.value.length));
  }
}
