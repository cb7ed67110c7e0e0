import { Directive, viewChild } from '@angular/core';

import { OptionalTabsBasePage } from '@/navigation/pages/optional-tabs-base-page';

import { RecordDetailComponent } from './record-detail.component';

/** A page around the details of a record. After the record was added, the back key leads to the diary. */
@Directive()
export abstract class RecordDetailPage extends OptionalTabsBasePage {
  private readonly recordDetail = viewChild.required(RecordDetailComponent);

  override shouldHideTabs() {
    return false;
  }

  override overrideBackButton() {
    return this.recordDetail().overrideBackButton();
  }
}
