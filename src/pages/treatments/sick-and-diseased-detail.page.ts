/*
 * Shows one sickness record in detail. The input runs through followRecord and sickPage into a
 * single signal, which feeds the detail component and also decides on the button: a disabled
 * "Outcome Recorded" appears once the record's standing has no other actions.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { sickPage } from '@/features/treatments/sick/sick-detail';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';

@Component({
  selector: 'page-sick-and-diseased-detail',
  imports: [RecordDetailComponent],
  template: `
    <app-record-detail title="SICK/MORTALITY" screenName="SickandDiseasedDetail" [shown]="shown()">
      @if (!shown().standing.otherActions) {
        <div class="form"><button class="button" disabled>Outcome Recorded</button></div>
      }
    </app-record-detail>
  `,
})
export class SickAndDiseasedDetailPage extends RecordDetailPage {
  readonly treatment = input.required<SickAndDiseasedRecord>();

  /**
   * Passes the input unread, since it is still unset at this point.
   */
  protected readonly shown = followRecord(this, 'sickAndDiseased', this.treatment, sickPage);
}
