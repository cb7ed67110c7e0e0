/*
 * Shows one paddock with its history below. `followRecord` derives the signal `shown` from the
 * input, the `paddockPage` function and the named lists, and the template draws everything from
 * it, leaving out the history heading when there is nothing to list.
 */
import { Component, input } from '@angular/core';

import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { paddockPage } from '@/features/paddocks/paddock-page';
import { type Paddock } from '@/records/paddock';

@Component({
  selector: 'page-paddock-detail',
  imports: [MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="PADDOCK" [allowDiaryLink]="false" [shown]="shown()">
      @if (shown().history.length) {
        <h2 class="heading">History</h2>
        <app-milestones [milestones]="shown().history" />
      }
    </app-record-detail>
  `,
})
export class PaddockDetailPage extends RecordDetailPage {
  readonly paddock = input.required<Paddock>();

  /**
   * The input is passed on uncalled: a required input throws when it is read during construction,
   * before Angular has set it.
   */
  protected readonly shown = followRecord(
    this,
    'paddocks',
    this.paddock,
    paddockPage,
    'allPaddocks',
    'allPaddockNotes',
    'fertiliserApplications',
    'feedApplications',
    'agrichemicalApplicationsV2',
    'fertiliserProducts',
    'feedProducts',
    'agrichemicalProducts',
  );
}
