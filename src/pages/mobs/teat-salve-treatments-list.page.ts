/*
 * Lists the teat salve treatments in tabs through the shared record list, without a screen name or
 * a choice of the tab to open.
 */
import { Component } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { teatSalves } from '@/features/mobs/screens';
import { teatSalveTabs } from '@/features/mobs/teat-salves';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-teat-salve-treatments-list',
  imports: [RecordListComponent],
  template: `<app-record-list title="TEAT SPRAYS/SALVES" [of]="teatSalves" [tabs]="tabs()" />`,
})
export class TeatSalveTreatmentsListPage extends Page {
  protected readonly teatSalves = teatSalves;
  /**
   * One list is enough here, so its name is passed without an array.
   */
  protected readonly tabs = live('teatSalveTreatments', teatSalveTabs);
}
