import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AppError } from '@/core/errors/app-error';

import type { Answer, Notice, Question } from '../modals';
import { NavigationService } from '../navigation.service';
import { SpinnerService } from './spinner.service';

const { messages } = appConfig;

/** The one place where a failure becomes words on the screen; also tells and asks. */
@Injectable({ providedIn: 'root' })
export class AlertService {
  private readonly navigationService = inject(NavigationService);
  private readonly spinnerService = inject(SpinnerService);

  /** Takes what a `catch` gives. Fails with anything but an `AppError`: that is no message for a person. */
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

  info(message: string): Promise<void> {
    return this.alert(new AppError({ userVisibleMessage: message }));
  }

  infoOffline(): Promise<void> {
    return this.alert(
      Object.assign(new AppError(), {
        userVisibleTitle: messages.deviceOfflineTitle,
        userVisibleMessage: messages.deviceOffline,
      }),
    );
  }

  async customAlert(notice: Notice): Promise<void> {
    await this.navigationService.openModal('OkModalPage', notice);
  }

  /** Nothing means no. */
  confirm(question: Question, danger = false): Promise<Answer | undefined> {
    return this.navigationService.openModal('ConfirmModalPage', question, danger ? 'danger' : 'primary');
  }
}
