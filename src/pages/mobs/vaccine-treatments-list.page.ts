/*
 * Lists the vaccine treatments in tabs through the shared record list, which also receives the
 * optional tab to open.
 */
import { Component, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { vaccines } from '@/features/mobs/screens';
import { vaccineTabs } from '@/features/mobs/vaccines';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-vaccine-treatments-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="VACCINES"
      screenName="VaccineTreatmentList"
      [of]="vaccines"
      [tabs]="tabs()"
      [openTab]="openTab()"
    />
  `,
})
export class VaccineTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  /**
   * Repeats the import as a member, since the template cannot see imports.
   */
  protected readonly vaccines = vaccines;
  /**
   * The tabs are built from the vaccine list alone.
   */
  protected readonly tabs = live('vaccineTreatments', vaccineTabs);
}
