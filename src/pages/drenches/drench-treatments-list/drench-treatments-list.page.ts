/*
 * Lists the farm's drenches in tabs and opens the one that is tapped. The live records pass
 * through `drenchTabs`, so the tabs are rebuilt when the records change, and `openTab` lets the
 * opener choose which one is shown first.
 */
import { Component, inject, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { drenchTabs } from '@/features/drenches/drench-tabs';
import { NavigationStack } from '@/navigation/navigation-stack';
import { Page } from '@/navigation/pages/page';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-drench-treatments-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="DRENCHES"
      screenName="DrenchTreatmentList"
      [seenAgainAfter]="['drenchTreatment:added']"
      [tabs]="tabs()"
      [openTab]="openTab()"
      (openRecord)="openDetail($event)"
    />
  `,
})
export class DrenchTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly tabs = live('drenchTreatments', drenchTabs);
  private readonly navigationStack = inject(NavigationStack);

  protected openDetail(treatment: DrenchTreatment) {
    // The whole record goes along, under the name of the detail page's required `treatment` input.
    void this.navigationStack.push('DrenchTreatmentDetailPage', { treatment });
  }
}
