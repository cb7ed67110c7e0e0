/*
 * Shows a treatment in detail, for one cow or for a group. The records to show come from whichever
 * input is set and are turned into a page description by treatmentPage. The header, withholding
 * facts and notes are then taken from the first record of that result, so they change along with
 * it.
 */
import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { TevlinHeaderComponent } from '@/features/treatments/tevlin-header.component';
import { treatmentPage, withholdingFacts } from '@/features/treatments/treatment-detail';
import { type AnimalTreatment } from '@/records/animal-treatment';

/** The treatment of one cow, or of several that were treated alike. */
@Component({
  selector: 'page-treatment-detail',
  imports: [FactsComponent, RecordDetailComponent, TevlinHeaderComponent],
  template: `
    <app-record-detail title="ANIMAL TREATMENTS" screenName="TreatmentDetail" [shown]="shown()">
      <app-tevlin-header aboveFacts [externalProvider]="cow().externalProvider" />
      <h2 class="heading">Withholding Period</h2>
      <app-facts [lines]="withholding()" />
      <h2 class="heading">Notes</h2>
      <p class="card">{{ cow().notes || 'None' }}</p>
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
  /**
   * Used when no group is given. One of the two inputs must be set, since the fallback below
   * asserts that this one is there.
   */
  readonly treatment = input<AnimalTreatment>();
  readonly readOnly = input(false);

  /**
   * The records are given as a function, so the inputs are read after Angular has set them. A
   * group takes precedence over a single treatment.
   */
  private readonly followed = followRecords(
    this,
    'animalTreatments',
    () => this.treatmentGroup() ?? [this.treatment()!],
    'drenchTreatments',
    'dryCowTreatments',
  );
  protected readonly shown = computed(() => treatmentPage(this.followed(), this.readOnly()));
  /** Stands for all cows of the group. */
  protected readonly cow = computed(() => this.shown().records[0]);
  protected readonly withholding = computed(() => withholdingFacts(this.cow()));

  /**
   * The same flag that goes into treatmentPage also hides the tabs.
   */
  override shouldHideTabs() {
    return this.readOnly();
  }
}
