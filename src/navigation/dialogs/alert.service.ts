import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AppError } from '@/core/errors/app-error';

import type { Answer, Notice, Question } from '../modals';
import { NavigationService } from '../navigation.service';
import { SpinnerService } from './spinner.service';

const { messages } = appConfig;

/** Shows errors, notices and questions in dialogs. */
@Injectable({ providedIn: 'root' })
export class AlertService {
  private readonly navigationService = inject(NavigationService);
  private readonly spinnerService = inject(SpinnerService);

  /** Ends the wait, and shows a caught `AppError`. Any other error has no message for the user, and is thrown again. */
  async alert(error: unknown): Promise<void> {
    await this.spinnerService.dismissSpinner();
    if (!(error instanceof AppError)) {
      console.error('AlertService.alert: uncaught error: ', error);
      throw new Error(`AlertService.alert: uncaught error: ${error}`, { cause: error });
    }
    if (error.hideFromUser) return;
    await this.customAlert({
      modalTitle: error.userVisibleTitle || 'INFO',
      modalMessage:
        error.userVisibleMessage ||
        (error.httpError ? messages.serviceUnavailable : messages.unexpectedError),
    });
  }

  /**
   * Leaves the spinner open that may cover a save on a slow line: whoever gives a dose once more meanwhile has given two.
   */
  info(modalMessage: string, modalTitle = 'INFO'): Promise<void> {
    return this.customAlert({ modalTitle, modalMessage });
  }

  infoOffline(): Promise<void> {
    return this.info(messages.deviceOffline, messages.deviceOfflineTitle);
  }

  async customAlert(notice: Notice): Promise<void> {
    await this.navigationService.openModal('OkModalPage', notice);
  }

  /** `undefined` means no. */
  confirm(question: Question, danger = false): Promise<Answer | undefined> {
    return this.navigationService.openModal('ConfirmModalPage', question, danger ? 'danger' : 'primary');
  }
}
