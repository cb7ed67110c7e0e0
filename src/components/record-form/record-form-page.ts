import { Directive, inject, viewChild } from '@angular/core';

import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { type PageCall } from '@/navigation/way-to';
import { FarmService } from '@/server/farm-data/farm.service';

import { RecordFormComponent } from './record-form.component';

/** A page around a record form. The back key goes back one step; only CANCEL discards what was entered. */
@Directive()
export abstract class RecordFormPage extends HiddenTabsBasePage {
  /** The current farm when the form was opened. It stays the form's farm if another one is chosen meanwhile. */
  readonly farm = inject(FarmService).loadCurrentFarmSummary();
  protected readonly navigationService = inject(NavigationService);
  protected readonly navigationStack = inject(NavigationStack);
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

  /** Replaces the form by another page, with 2 also the page below it: [list, record, form] becomes [list, page]. */
  leaveFor([name, params = {}]: PageCall, replacedPages = 1): Promise<void> {
    const offset = 1 - replacedPages;
    return this.navigationService.pushPageDirectlyAtOffset(
      this.navigationStack,
      name,
      params,
      undefined,
      offset,
    );
  }
}
