/*
 * Shows a title, an optional message and one button, which closes the dialog with the choice 'Ok'.
 * The paragraph is left out when the message is empty.
 */
import { Component, computed, inject, input } from '@angular/core';

import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { ModalCardComponent } from '@/components/modal-card/modal-card.component';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';

/** A message with a single button. */
@Component({
  selector: 'page-ok-modal',
  imports: [MarkedTextComponent, ModalCardComponent],
  template: `
    <app-modal-card [modalTitle]="modalTitle()">
      @if (modalMessage(); as message) {
        <p><app-marked-text [text]="message" /></p>
      }
      <button class="button" (click)="openModal.close({ choice: 'Ok' })">{{ buttonText() }}</button>
    </app-modal-card>
  `,
})
export class OkModalPage extends Page {
  readonly modalTitle = input('');
  readonly modalMessage = input('');
  readonly okText = input('');
  /**
   * Uses || and not ??, because the default of okText is an empty string: ?? would keep it and
   * leave the button without a label.
   */
  protected readonly buttonText = computed(() => this.okText() || 'OK');
  protected readonly openModal = inject<OpenModal<'OkModalPage'>>(OpenModal);
}
