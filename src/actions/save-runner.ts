import { inject, Injectable } from '@angular/core';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { announce } from '@/navigation/focus';
import type { Page } from '@/navigation/pages/page';

export interface FormSave<T> {
  /** Asks the user what has to be clear before the save; false stops it. */
  confirm?(): Promise<boolean>;
  /** Returns the record as it is stored now. */
  save(): Promise<T>;
  /** Publishes events and counts. Also called if the form was left meanwhile. */
  saved?(): void;
  /** Opens the next page. Not called if the form was left meanwhile. */
  goOn?(record: T): unknown;
}

/** Saves forms, and what actions change: behind the spinner, with an alert after a failure. */
@Injectable({ providedIn: 'root' })
export class SaveRunner {
  private readonly alertService = inject(AlertService);
  private readonly spinnerService = inject(SpinnerService);
  private readonly saving = new WeakSet<Page>();

  /** Saves a form once, however often the button is tapped. After a failure, the form is as it was. */
  async run<T extends object>(form: Page, { confirm, save, saved, goOn }: FormSave<T>): Promise<void> {
    if (this.saving.has(form)) return;
    this.saving.add(form);
    try {
      if (confirm && !(await confirm())) return;
      const record = await this.behindSpinner(save);
      if (!record) return;
      saved?.();
      if (form.isPageOpen()) await goOn?.(record);
    } finally {
      this.saving.delete(form);
    }
  }

  /** Returns `undefined` after a failure, once the user has closed the alert. */
  async behindSpinner<T extends object>(work: () => Promise<T>): Promise<T | undefined> {
    await this.spinnerService.showSpinnerSendingChanges();
    let result: T;
    try {
      result = await work();
    } catch (error) {
      await this.alertService.alert(error);
      return undefined;
    }
    await this.spinnerService.dismissSpinner();
    announce('Saved');
    return result;
  }
}
