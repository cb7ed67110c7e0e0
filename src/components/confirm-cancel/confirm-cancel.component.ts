import { Component, inject, input } from '@angular/core';

import { type Message } from '@/core/texts/markup';
import { AlertService } from '@/navigation/dialogs/alert.service';

/** Put inside a page's header, it asks before the page is left by its CANCEL button or its back arrow. */
@Component({ selector: 'app-confirm-cancel', template: '', host: { hidden: '' } })
export class ConfirmCancelComponent {
  readonly modalMessage = input.required<Message>();
  private readonly alertService = inject(AlertService);

  async checkForConfirmation(): Promise<boolean> {
    const answer = await this.alertService.confirm(
      {
        modalTitle: 'CANCEL',
        modalMessage: this.modalMessage(),
        confirmText: 'Yes',
        cancelText: 'No, continue entering details',
      },
      true,
    );
    return answer?.choice === 'Confirm';
  }
}
