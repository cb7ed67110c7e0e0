/*
 * Shows one vaccine treatment with the animals of its first record, all read from the `shown`
 * signal.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { AnimalListComponent } from '@/features/mobs/animal-list.component';
import { vaccinePage } from '@/features/mobs/vaccines';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

@Component({
  selector: 'page-vaccine-treatment-detail',
  imports: [AnimalListComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="VACCINES" screenName="VaccineTreatmentDetail" [shown]="shown()">
      <app-animal-list [value]="shown().records[0].animals" />
    </app-record-detail>
  `,
})
export class VaccineTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<VaccineTreatment>();

  /**
   * The arrow function leaves out the second argument, because `vaccinePage` takes the time right
   * after the vaccine. Passed directly, it would get that argument in place of `now`.
   */
  protected readonly shown = followRecord(this, 'vaccineTreatments', this.treatment, (vaccine, _, now) =>
    vaccinePage(vaccine, now),
  );
}
