/*
 * Lists the FEP actions of the farm under tabs. The tabs are recomputed from live farm data by
 * fepActionTabs, and the record description tells the list component how to show and open the
 * entries.
 */
import { Component } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { fepActionTabs } from '@/features/fep-actions/fep-action-tabs';
import { fepActions } from '@/features/fep-actions/fep-actions';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-fep-actions-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list title="FEP ACTIONS" screenName="FepActionList" [of]="fepActions" [tabs]="tabs()" />
  `,
})
export class FepActionsListPage extends Page {
  protected readonly fepActions = fepActions;
  protected readonly tabs = live('fepActions', fepActionTabs);
}
