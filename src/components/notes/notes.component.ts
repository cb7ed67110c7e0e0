import { Component, input, numberAttribute, output } from '@angular/core';

/** The notes of a record, written in an editor of their own. */
@Component({ selector: 'app-notes', template: '' })
export class NotesComponent {
  readonly notes = input<string | null>();
  readonly maxLength = input.required({ transform: numberAttribute });
  readonly notesUpdated = output<string>();
}
