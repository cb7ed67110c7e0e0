import { Injectable } from '@angular/core';

import type { Answer, Notice, Question } from '../modals';

/** The one place where a failure becomes words on the screen; also tells and asks. */
@Injectable({ providedIn: 'root' })
export class AlertService {
  /** Takes what a `catch` gives. Fails with anything but an `AppError`: that is no message for a person. */
  alert(_error: unknown): Promise<void> {
    throw new Error('not built yet');
  }

  info(_message: string): Promise<void> {
    throw new Error('not built yet');
  }

  infoOffline(): Promise<void> {
    throw new Error('not built yet');
  }

  customAlert(_notice: Notice): Promise<void> {
    throw new Error('not built yet');
  }

  /** Nothing means no. */
  confirm(_question: Question, _danger?: boolean): Promise<Answer | undefined> {
    throw new Error('not built yet');
  }
}
