import { inject, Injectable } from '@angular/core';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { announce } from '@/navigation/focus';
import type { Page } from '@/navigation/pages/page';

export interface FormSave<T> {
  /** What has to be settled with the person first; false where nothing is to be saved. */
  settle?(): Promise<boolean>;
  /** Gives the record as it is stored now. */
  save(): Promise<T>;
  /** Tells the other screens. */
  saved?(): void;
  /** The way on from the form; not gone when the form was left meanwhile. */
  goOn?(record: T): unknown;
}

/** How everything that a person enters or changes is saved. */
@Injectable({ providedIn: 'root' })
export class SaveRunner {
  private readonly alertService = inject(AlertService);
  private readonly spinnerService = inject(SpinnerService);
  private readonly saving = new WeakSet<Page>();

  /**
   * Saves a form once, however often the button is touched. After a failure the person has been told, and the form
   * is as it was.
   */
  async run<T extends object>(form: Page, { settle, save, saved, goOn }: FormSave<T>): Promise<void> {
    if (this.saving.has(form)) return;
    this.saving.add(form);
    try {
      if (settle && !(await settle())) return;
      const record = await this.behindSpinner(save);
      if (!record) return;
      saved?.();
      if (form.isPageOpen()) await goOn?.(record);
    } finally {
      this.saving.delete(form);
    }
  }

  /** Completes with nothing after a failure, once the person has been told. */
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
