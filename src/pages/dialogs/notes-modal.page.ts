/*
 * Edits a copy of the notes in a sheet and hands the text back only on Done. Cancel closes without
 * a value, so the caller's notes stay as they were. The keyboard bar is hidden for as long as the
 * page exists.
 */
import { Component, inject, input, linkedSignal, viewChild } from '@angular/core';

import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';
import { showKeyboardBar } from '@/platform/keyboard';

/** Edits the notes of a record. Only its two buttons close it, so that a touch beside it can't lose the text. */
@Component({
  selector: 'page-notes-modal',
  imports: [InputTextareaComponent],
  host: { class: 'sheet tall' },
  template: `
    <header class="sheet-bar">
      <button class="link" (click)="openModal.close()">Cancel</button>
      <button class="button blue" (click)="done()">Done</button>
    </header>
    <div class="form">
      <app-input-textarea
        label="Notes"
        [required]="false"
        [maxLength]="maxLength()"
        [(value)]="updatedNotes"
      />
    </div>
  `,
})
export class NotesModalPage extends Page {
  readonly notes = input('');
  readonly maxLength = input.required<number>();
  /**
   * The working copy for the text area. It follows the input if that changes, and typing never
   * writes to the input.
   */
  protected readonly updatedNotes = linkedSignal(() => this.notes());
  protected readonly openModal = inject<OpenModal<'NotesModalPage'>>(OpenModal);

  private readonly area = viewChild.required(InputTextareaComponent);

  protected override onInit() {
    showKeyboardBar(false);
  }

  /**
   * The required view child can't be read before the view exists, so focus waits until the page
   * has entered.
   */
  protected override pageDidEnter() {
    this.area().setFocus();
  }

  /**
   * Undoes onInit; without it, the bar would stay hidden after the dialog is gone.
   */
  protected override onDestroy() {
    showKeyboardBar(true);
  }

  override canGoBack() {
    return false;
  }

  protected done() {
    void this.openModal.close({ applyChanges: true, updatedNotes: this.updatedNotes() });
  }
}
