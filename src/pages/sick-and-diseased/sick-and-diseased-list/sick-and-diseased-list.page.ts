/*
 * Shows the sick and mortality records in tabs, which are derived from the farm's
 * `sickAndDiseased` list and follow it.
 */
import { Component, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { sickTabs } from '@/features/treatments/sick/sick-tabs';
import { sickAndDiseased } from '@/features/treatments/treatments';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-sick-and-diseased-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="SICK/MORTALITY"
      screenName="SickandDiseasedList"
      [of]="sickAndDiseased"
      [tabs]="tabs()"
      [openTab]="openTab()"
    />
  `,
})
export class SickAndDiseasedListPage extends Page {
  /**
   * Names the tab to show first; may be left out by whoever opens the page.
   */
  readonly openTab = input<string>();
  /**
   * The template reaches only members of the class, so the import is repeated as a field.
   */
  protected readonly sickAndDiseased = sickAndDiseased;
  protected readonly tabs = live('sickAndDiseased', sickTabs);
}
