/*
 * Lists the dry cow treatments in tabs through the shared record list, handing on the optional
 * name of the tab to open.
 */
import { Component, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { dryCows } from '@/features/mobs/screens';
import { dryCowTabs } from '@/features/mobs/dry-cows';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-dry-cow-treatments-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="DRY COW"
      screenName="DryCowTreatmentList"
      [of]="dryCows"
      [tabs]="tabs()"
      [openTab]="openTab()"
    />
  `,
})
export class DryCowTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly dryCows = dryCows;
  /**
   * The drench list is named second, so `dryCowTabs` gets its own treatments first, the reverse of
   * the drench page.
   */
  protected readonly tabs = live(['dryCowTreatments', 'drenchTreatments'], dryCowTabs);
}
