/*
 * Shows an application of fertiliser or effluent, following its stored record. The record and the
 * farm's lists are taken out of one followed signal and joined by fertiliserPage, whose result
 * gives the standing, the paddock lines and, if there is one, the fertiliser part. The nutrient
 * block gets the record and all paddocks directly.
 */
import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { fertiliserPage } from '@/features/fertiliser/applications';
import { NutrientInfoComponent } from '@/features/fertiliser/nutrient-info.component';
import { type FertiliserApplication } from '@/records/fertiliser-application';

@Component({
  selector: 'page-fertiliser-detail',
  imports: [FactsComponent, NutrientInfoComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="APPLICATION" [records]="followed().records" [standing]="page().standing">
      <app-facts [lines]="page().paddocks" />
      @if (page().fertiliser; as fertiliser) {
        <app-facts [lines]="[fertiliser.amount]" />
        <app-nutrient-info
          [product]="fertiliser.product"
          [application]="application()"
          [paddocks]="farm().paddocks"
          [showTotals]="true"
        />
      }
      <app-facts [lines]="[{ Notes: application().notes ?? '' }]" />
    </app-record-detail>
  `,
})
export class FertiliserDetailPage extends RecordDetailPage {
  /**
   * Only the starting point for following; the template reads application, which is the followed
   * version.
   */
  readonly fertiliser = input.required<FertiliserApplication>();

  protected readonly followed = followRecords(
    this,
    'fertiliserApplications',
    () => [this.fertiliser()],
    'allPaddocks',
    'fertiliserProducts',
    'productCabinetEntries',
  );
  protected readonly application = computed(() => this.followed().records[0]);
  /**
   * Missing lists become empty ones, so the page can be built before the farm's data has arrived,
   * and is built again once it has.
   */
  protected readonly farm = computed(() => {
    const { farm } = this.followed();
    return {
      paddocks: farm?.allPaddocks ?? [],
      products: farm?.fertiliserProducts ?? [],
      cabinet: farm?.productCabinetEntries ?? [],
    };
  });
  protected readonly page = computed(() => fertiliserPage(this.application(), this.farm()));
}
