/*
 * Shows treatments as a tabbed list and keeps track of the open tab. The input seeds a writable
 * signal, the list component writes the user's choice back into that signal, and the tabs are
 * built from three record lists with the same signal passed in.
 */
import { Component, input, linkedSignal } from '@angular/core';

import { liveTabs } from '@/components/record-list/live-tabs';
import { RecordListComponent } from '@/components/record-list/record-list.component';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { treatments } from '@/features/treatments/treatments';
import { Page } from '@/navigation/pages/page';

@Component({
  selector: 'page-animal-treatments-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="ANIMAL TREATMENTS"
      screenName="TreatmentList"
      [of]="treatments"
      [tabs]="tabs()"
      [(openTab)]="shownTab"
    />
  `,
})
export class AnimalTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly treatments = treatments;
  /**
   * Linked rather than plainly computed, because the two-way binding has to write to it.
   */
  protected readonly shownTab = linkedSignal(() => this.openTab());
  protected readonly tabs = liveTabs(
    ['animalTreatments', 'drenchTreatments', 'dryCowTreatments'],
    treatmentTabs,
    this.shownTab,
    'Completed',
  );
}
