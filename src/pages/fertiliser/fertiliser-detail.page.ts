/*
 * Shows one application of fertiliser or effluent. The followed record and the farm's lists are
 * joined by fertiliserPage into a single object, from which the template takes all it shows. The
 * amount and the nutrients appear only when that object has a fertiliser part, while the notes are
 * shown either way, as empty text if there are none.
 */
import { Component, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { fertiliserPage } from '@/features/fertiliser/applications';
import { NutrientInfoComponent } from '@/features/fertiliser/nutrient-info.component';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { landChoice } from '@/records/land/land-record';

@Component({
  selector: 'page-fertiliser-detail',
  imports: [FactsComponent, NutrientInfoComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="APPLICATION" [shown]="shown()">
      @if (shown().fertiliser; as fertiliser) {
        <app-facts [lines]="[fertiliser.amount]" />
        <app-nutrient-info
          [product]="fertiliser.product"
          [application]="shown().records[0]"
          [paddocks]="fertiliser.paddocks"
          [showTotals]="true"
        />
      }
      <app-facts [lines]="[{ Notes: shown().records[0].notes ?? '' }]" />
    </app-record-detail>
  `,
})
export class FertiliserDetailPage extends RecordDetailPage {
  readonly fertiliser = input.required<FertiliserApplication>();

  /**
   * The three names at the end must cover what the callback reads from farm. It also runs while
   * farm is undefined, in which case landChoice gets undefined for each list.
   */
  protected readonly shown = followRecord(
    this,
    'fertiliserApplications',
    this.fertiliser,
    (application, farm) =>
      fertiliserPage(
        application,
        landChoice(farm?.allPaddocks, farm?.fertiliserProducts, farm?.productCabinetEntries),
      ),
    'allPaddocks',
    'fertiliserProducts',
    'productCabinetEntries',
  );
}
