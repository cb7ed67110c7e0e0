import { Directive, viewChild } from '@angular/core';

import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';

import { RecordFormComponent } from './record-form.component';

/** A page around a record form. The back key leads to the earlier step; only CANCEL throws entries away. */
@Directive()
export abstract class RecordFormPage extends HiddenTabsBasePage {
  protected readonly recordForm = viewChild.required(RecordFormComponent);

  override canGoBack() {
    return false;
  }

  override canDoPrev() {
    return this.recordForm().canDoPrev();
  }

  override doPrev() {
    this.recordForm().doPrev();
  }
}
