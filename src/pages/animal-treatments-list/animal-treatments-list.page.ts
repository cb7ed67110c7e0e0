/*
 * Shows the animal treatments in the shared record list, with tabs derived from the farm's
 * treatments by `treatmentTabs` and, if the opener names one, a tab to open first.
 */
import { Component, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { treatments } from '@/features/treatments/treatments';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-animal-treatments-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="ANIMAL TREATMENTS"
      screenName="TreatmentList"
      [of]="treatments"
      [tabs]="tabs()"
      [openTab]="openTab()"
    />
  `,
})
export class AnimalTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  /**
   * A template sees only members of its class, so the imported definition needs a field.
   */
  protected readonly treatments = treatments;
  protected readonly tabs = live('animalTreatments', treatmentTabs);
}
