import { Component, inject, input, numberAttribute, output } from '@angular/core';

import { NavigationService } from '@/navigation/navigation.service';

/** The notes of a record, written in an editor of their own. */
@Component({
  selector: 'app-notes',
  template: `
    <button type="button" class="field" (click)="editNote()">
      @if (notes()) {
        <span class="caption">Notes</span>
        <span class="text">{{ notes() }}</span>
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
  readonly notes = input<string | null>();
  readonly maxLength = input.required({ transform: numberAttribute });
  readonly notesUpdated = output<string>();

  private readonly navigationService = inject(NavigationService);

  async editNote() {
    const edited = await this.navigationService.openModal('NotesModalPage', {
      notes: this.notes() ?? undefined,
      maxLength: this.maxLength(),
    });
    if (edited) this.notesUpdated.emit(edited.updatedNotes);
  }
}
