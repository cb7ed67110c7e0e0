/*
 * Shows a record's notes as one large button and has them edited in a modal page. The component
 * keeps no copy: a new text goes out through `valueChange`, and is shown here once the parent
 * passes it back as `value`.
 */
import { Component, inject, input, numberAttribute, output } from '@angular/core';

import { NavigationService } from '@/navigation/navigation.service';

/** The notes of a record, written in an editor of their own. */
@Component({
  selector: 'app-notes',
  template: `
    <button type="button" class="field" (click)="editNote()">
      @if (value()) {
        <span class="caption">Notes</span>
        <span class="text">{{ value() }}</span>
      } @else {
        <span class="placeholder">Notes</span>
      }
    </button>
  `,
  styles: `
    .text {
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
    .placeholder {
      font-weight: 400;
      color: var(--ink-soft);
    }
  `,
})
export class NotesComponent {
  readonly value = input<string | null>();
  /**
   * Converted to a number, so a plain attribute such as `maxLength="200"` works too.
   */
  readonly maxLength = input.required({ transform: numberAttribute });
  readonly valueChange = output<string>();

  private readonly navigationService = inject(NavigationService);

  async editNote() {
    // The modal gets `undefined` in place of `null`, while an empty text stays as it is.
    const edited = await this.navigationService.openModal('NotesModalPage', {
      notes: this.value() ?? undefined,
      maxLength: this.maxLength(),
    });
    // Tests the result, not the text in it: notes that were emptied are reported as `""`, and no
    // result reports nothing.
    if (edited) this.valueChange.emit(edited.updatedNotes);
  }
}
