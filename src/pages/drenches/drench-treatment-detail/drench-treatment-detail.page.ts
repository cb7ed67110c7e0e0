/*
 * Shows one drench with its facts, actions, animals and withholding period. The record passed in
 * is only the starting point: `followRecords` supplies the records and the current time, and the
 * rest is computed from these. A change to the record or the passing of time thus reaches the
 * whole page through `followed`.
 */
import { Component, computed, input } from '@angular/core';

import { AnimalListComponent } from '@/components/animal-list/animal-list.component';
import { FactsComponent } from '@/components/facts/facts.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { TimelineComponent } from '@/components/timeline/timeline.component';
import { drenchFacts, drenchStanding, withholdingFacts } from '@/features/drenches/drench-detail';
import { type DrenchTreatment } from '@/records/drench-treatment';

@Component({
  selector: 'page-drench-treatment-detail',
  imports: [
    ActionButtonsComponent,
    AnimalListComponent,
    FactsComponent,
    RecordDetailComponent,
    TimelineComponent,
  ],
  template: `
    <app-record-detail
      title="DRENCHES"
      screenName="DrenchTreatmentDetail"
      [records]="followed().records"
      [standing]="standing()"
    >
      <app-facts [lines]="facts()" />
      <app-action-buttons class="form" [actions]="standing().otherActions" [records]="followed().records" />
      @if (!standing().otherActions) {
        <div class="form"><button class="button" disabled>Treatment Completed</button></div>
      }
      <app-animal-list [animalList]="drench().animals" />
      <h2 class="heading">Withholding Period</h2>
      <app-facts [lines]="withholding()" />
      <app-timeline [treatment]="drench()" [now]="followed().now" />
    </app-record-detail>
  `,
})
export class DrenchTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<DrenchTreatment>();

  /**
   * The record is handed over in a function because a required input throws when it is read before
   * Angular has set it, as it would be in a field initialiser.
   */
  protected readonly followed = followRecords(this, 'drenchTreatments', () => [this.treatment()]);
  /**
   * One record was passed in, so the first of the followed records is the drench on show.
   */
  protected readonly drench = computed(() => this.followed().records[0]);
  /**
   * Depends on the time as well as the record. When it has no `otherActions`, the template shows
   * the disabled Treatment Completed button.
   */
  protected readonly standing = computed(() => drenchStanding(this.drench(), this.followed().now));
  protected readonly facts = computed(() => drenchFacts(this.drench()));
  protected readonly withholding = computed(() => withholdingFacts(this.drench()));
}
