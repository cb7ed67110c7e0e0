import { Directive, inject, viewChild } from '@angular/core';

import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { FarmService } from '@/server/farm-data/farm.service';

import { RecordFormComponent } from './record-form.component';

/** A page around a record form. The back key leads to the earlier step; only CANCEL throws entries away. */
@Directive()
export abstract class RecordFormPage extends HiddenTabsBasePage {
  /** The form's own farm, whichever one is chosen meanwhile. */
  readonly farm = inject(FarmService).loadCurrentFarmSummary();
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
