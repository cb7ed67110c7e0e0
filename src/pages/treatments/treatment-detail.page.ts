import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { TimelineComponent } from '@/features/herd-treatments/timeline.component';
import { TevlinHeaderComponent } from '@/features/treatments/tevlin-header.component';
import {
  leastFarAlong,
  treatmentFacts,
  treatmentStanding,
  withholdingFacts,
} from '@/features/treatments/treatment-detail';
import { type AnimalTreatment } from '@/records/animal-treatment';

/** One cow's treatment, or that of several cows who were treated alike. */
@Component({
  selector: 'page-treatment-detail',
  imports: [
    ActionButtonsComponent,
    FactsComponent,
    RecordDetailComponent,
    TevlinHeaderComponent,
    TimelineComponent,
  ],
  template: `
    <app-record-detail
      title="ANIMAL TREATMENTS"
      screenName="TreatmentDetail"
      [records]="cows()"
      [standing]="standing()"
    >
      <app-tevlin-header [externalProvider]="cow().externalProvider" />
      <app-facts [lines]="facts()" />
      <app-action-buttons class="form" [actions]="standing().otherActions" [records]="cows()" />
      <h2 class="heading">Withholding Period</h2>
      <app-facts [lines]="withholding()" />
      <h2 class="heading">Notes</h2>
      <p class="card">{{ cow().notes || 'None' }}</p>
      @if (followed().farm) {
        <app-timeline [treatment]="cow()" [estimatedRTVDate]="standing().returnDate" [now]="followed().now" />
      }
    </app-record-detail>
  `,
  styles: `
    .card {
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class TreatmentDetailPage extends RecordDetailPage {
  readonly treatmentGroup = input<AnimalTreatment[]>();
  readonly treatment = input<AnimalTreatment>();
  readonly readOnly = input(false);

  protected readonly followed = followRecords(
    this,
    'animalTreatments',
    () => this.treatmentGroup() ?? [this.treatment()!],
    'drenchTreatments',
    'dryCowTreatments',
  );
  /** Those who are next. */
  protected readonly cows = computed(() => leastFarAlong(this.followed().records));
  protected readonly cow = computed(() => this.cows()[0]);
  protected readonly standing = computed(() => treatmentStanding(this.followed(), this.readOnly()));
  protected readonly facts = computed(() => treatmentFacts(this.followed().records));
  protected readonly withholding = computed(() => withholdingFacts(this.cow()));

  override shouldHideTabs() {
    return this.readOnly();
  }
}
