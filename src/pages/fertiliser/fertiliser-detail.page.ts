import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followLandRecord } from '@/features/land/follow-land-record';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { fertiliserPage } from '@/features/fertiliser/applications';
import { NutrientInfoComponent } from '@/features/fertiliser/nutrient-info.component';
import { type FertiliserApplication } from '@/records/fertiliser-application';

@Component({
  selector: 'page-fertiliser-detail',
  imports: [FactsComponent, NutrientInfoComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="APPLICATION" [records]="[followed().record]" [standing]="page().standing">
      <app-facts [lines]="page().paddocks" />
      @if (page().fertiliser; as fertiliser) {
        <app-facts [lines]="[fertiliser.amount]" />
        <app-nutrient-info
          [product]="fertiliser.product"
          [application]="followed().record"
          [paddocks]="followed().choice.paddocks"
          [showTotals]="true"
        />
      }
      <app-facts [lines]="[{ Notes: followed().record.notes ?? '' }]" />
    </app-record-detail>
  `,
})
export class FertiliserDetailPage extends RecordDetailPage {
  readonly fertiliser = input.required<FertiliserApplication>();

  protected readonly followed = followLandRecord(
    this,
    'fertiliserApplications',
    () => this.fertiliser(),
    'fertiliserProducts',
    'productCabinetEntries',
  );
  protected readonly page = computed(() => fertiliserPage(this.followed().record, this.followed().choice));
}
