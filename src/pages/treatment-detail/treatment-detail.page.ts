import { Component, computed, inject, input, viewChild } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { TimelineComponent } from '@/components/timeline/timeline.component';
import { GlobalsService } from '@/core/analytics/globals.service';
import { TevlinHeaderComponent } from '@/features/treatments/tevlin-header.component';
import { treatmentFacts, treatmentStanding, withholdingFacts } from '@/features/treatments/treatment-detail';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { OptionalTabsBasePage } from '@/navigation/pages/optional-tabs-base-page';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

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
      [records]="cows()"
      [standing]="standing()"
      [editable]="canEdit && standing().isEditable"
      (edit)="editTreatment()"
    >
      <app-tevlin-header [externalProvider]="cow().externalProvider" />
      <app-facts [lines]="facts()" />
      <app-action-buttons class="form" [actions]="standing().otherActions" [records]="cows()" />
      <h2 class="heading">Withholding Period</h2>
      <app-facts [lines]="withholding()" />
      <h2 class="heading">Notes</h2>
      <p class="card typed">{{ cow().notes || 'None' }}</p>
      @if (followed().farm; as farm) {
        <app-timeline [treatment]="cow()" [estimatedRTVDate]="standing().returnDate" [now]="farm.now" />
      }
    </app-record-detail>
  `,
})
export class TreatmentDetailPage extends OptionalTabsBasePage {
  readonly treatmentGroup = input<AnimalTreatment[]>();
  readonly treatment = input<AnimalTreatment>();
  readonly readOnly = input(false);

  protected readonly followed = followRecords(
    this,
    'animalTreatments',
    () => this.treatmentGroup() ?? [this.treatment()!],
  );
  protected readonly cows = computed(() => this.followed().records);
  protected readonly cow = computed(() => this.cows()[0]);
  protected readonly standing = computed(() => treatmentStanding(this.followed(), this.readOnly()));
  protected readonly facts = computed(() => treatmentFacts(this.cows()));
  protected readonly withholding = computed(() => withholdingFacts(this.cow()));

  protected readonly canEdit = inject(NavigationService).pageExists('AddTreatmentPage');
  private readonly recordDetail = viewChild.required(RecordDetailComponent);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly globalsService = inject(GlobalsService);
  private readonly navigationStack = inject(NavigationStack);

  override shouldHideTabs() {
    return this.readOnly();
  }

  override overrideBackButton() {
    return this.recordDetail().overrideBackButton();
  }

  protected override pageDidEnter() {
    this.gaService.trackView(this.globalsService.GA_VIEW_TREATMENT_DETAIL);
  }

  protected editTreatment() {
    void this.navigationStack.push('AddTreatmentPage', { treatment: this.cow() });
  }
}
