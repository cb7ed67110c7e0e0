import { Component, inject, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { NavigationStack } from '@/navigation/navigation-stack';
import { Page } from '@/navigation/pages/page';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-animal-treatments-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="ANIMAL TREATMENTS"
      screenName="TreatmentList"
      [seenAgainAfter]="['treatment:added']"
      [tabs]="tabs()"
      [openTab]="openTab()"
      (openRecord)="openDetail($event)"
    />
  `,
})
export class AnimalTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly tabs = live('animalTreatments', treatmentTabs);
  private readonly navigationStack = inject(NavigationStack);

  protected openDetail(treatment: AnimalTreatment) {
    void this.navigationStack.push('TreatmentDetailPage', { treatmentGroup: [treatment] });
  }
}
