/*
 * Shows the page's value in a text area and emits the whole text at each input. The wrapper's
 * `data-text` follows `value`, not the box, so the page must hand back what it gets. On focus the
 * caret goes to the end, ready for more text.
 */
import { Component, type ElementRef, viewChild } from '@angular/core';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';
import { TextField } from '@/components/input-text/text-field';

/** Starts one line high and grows with its text. */
@Component({
  selector: 'app-input-textarea',
  imports: [AsTypedDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <span class="growing" [attr.data-text]="value()">
        <textarea
          #area
          asTyped
          rows="1"
          [maxLength]="maxLength()"
          [value]="value() ?? ''"
          [attr.aria-required]="required()"
          (input)="valueChange.emit(area.value)"
          (focus)="moveCaretToEnd(area)"
        ></textarea>
      </span>
    </label>
  `,
})
export class InputTextareaComponent extends TextField {
  private readonly area = viewChild.required<ElementRef<HTMLTextAreaElement>>('area');

  setFocus() {
    this.area().nativeElement.focus();
  }

  protected moveCaretToEnd(area: HTMLTextAreaElement) {
    // Waits until the focus event is over, since the browser may still place the caret after it.
    // Text that is selected by then stays selected.
    setTimeout(() => {
      const hasSelected = area.selectionStart !== area.selectionEnd;
      if (!hasSelected) area.setSelectionRange(area.value.length, area.value.length);
    });
  }
}
