import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { sickFacts, sickMilestones, sickStanding } from '@/features/treatments/sick/sick-detail';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';

@Component({
  selector: 'page-sick-and-diseased-detail',
  imports: [ActionButtonsComponent, FactsComponent, MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="SICK/MORTALITY"
      screenName="SickandDiseasedDetail"
      [records]="followed().records"
      [standing]="standing()"
    >
      <app-facts [lines]="facts()" />
      <app-action-buttons class="form" [actions]="standing().otherActions" [records]="followed().records" />
      @if (!standing().otherActions) {
        <div class="form"><button class="button" disabled>Outcome Recorded</button></div>
      }
      <h2 class="heading">Timeline</h2>
      <app-milestones [milestones]="milestones()" />
    </app-record-detail>
  `,
})
export class SickAndDiseasedDetailPage extends RecordDetailPage {
  readonly treatment = input.required<SickAndDiseasedRecord>();

  protected readonly followed = followRecords(this, 'sickAndDiseased', () => [this.treatment()]);
  private readonly animal = computed(() => this.followed().records[0]);
  protected readonly standing = computed(() => sickStanding(this.animal()));
  protected readonly facts = computed(() => sickFacts(this.animal()));
  protected readonly milestones = computed(() => sickMilestones(this.animal()));
}
