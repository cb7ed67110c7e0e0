/*
 * Lists the drench treatments in tabs, leaving all display to the shared record list, which gets
 * its configuration and the tab to open from here.
 */
import { Component, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { drenchTabs } from '@/features/mobs/drenches';
import { drenches } from '@/features/mobs/screens';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-drench-treatments-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="DRENCHES"
      screenName="DrenchTreatmentList"
      [of]="drenches"
      [tabs]="tabs()"
      [openTab]="openTab()"
    />
  `,
})
export class DrenchTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly drenches = drenches;
  /**
   * Names the dry cow list too, as the tabs are built from both kinds of treatment.
   */
  protected readonly tabs = live(['drenchTreatments', 'dryCowTreatments'], drenchTabs);
}
