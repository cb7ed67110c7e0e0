/*
 * Shows one recorded spray on a detail page, with a page class for each of two record shapes. Each
 * page takes its record as a required input and hands it to followRecord with a collection name
 * and a callback that builds the content; the template passes the resulting value on to the shared
 * detail component. The V2 callback also draws on farm data, while the other one needs only the
 * record and `now`.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { earlierSprayPage } from '@/features/sprays/earlier-sprays';
import { sprayPage } from '@/features/sprays/sprays';
import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
} from '@/records/agrichemical-application';
import { landChoice } from '@/records/land/land-record';

const imports = [RecordDetailComponent];

@Component({
  selector: 'page-agrichemical-detail-v2',
  imports,
  template: `<app-record-detail title="AGRICHEMICAL" [shown]="shown()" />`,
})
export class AgrichemicalDetailV2Page extends RecordDetailPage {
  readonly application = input.required<AgrichemicalApplicationV2>();

  /**
   * The names after the callback are the farm fields it reads, so change both together. The farm
   * may be undefined, hence the optional chaining.
   */
  protected readonly shown = followRecord(
    this,
    'agrichemicalApplicationsV2',
    this.application,
    (spray, farm, now) =>
      sprayPage(
        spray,
        landChoice(farm?.allPaddocks, farm?.agrichemicalProducts, farm?.agrichemicalProductCabinetEntries),
        now,
      ),
    'allPaddocks',
    'agrichemicalProducts',
    'agrichemicalProductCabinetEntries',
  );
}

/** An application that was recorded with an earlier version of the app. */
@Component({
  selector: 'page-agrichemical-detail',
  imports,
  template: `
    <app-record-detail
      title="AGRICHEMICAL"
      screenName="AgrichemicalDetail"
      [allowDiaryLink]="false"
      [shown]="shown()"
    />
  `,
})
export class AgrichemicalDetailPage extends RecordDetailPage {
  readonly agrichemical = input.required<AgrichemicalApplication>();

  /**
   * No farm fields are named here because the callback ignores its farm argument.
   */
  protected readonly shown = followRecord(
    this,
    'agrichemicalApplications',
    this.agrichemical,
    (spray, _, now) => earlierSprayPage(spray, now),
  );
}
