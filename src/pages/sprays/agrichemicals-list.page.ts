/*
 * Lists sprays of both record versions in one history, divided into sections that follow the
 * farm's data.
 */
import { Component } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { listedWith, sprayHistory, sprayOfAnyVersion } from '@/features/sprays/spray-history';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-agrichemicals-list',
  imports: [ListPageComponent, RecordSectionsComponent],
  template: `
    <app-list-page title="AGRICHEMICAL" screenName="AgrichemicalList" listName="agrichemicalApplicationsV2">
      <app-record-sections [sections]="sections()" [of]="sprays" />
    </app-list-page>
  `,
})
export class AgrichemicalsListPage extends Page {
  /**
   * Tells the sections how to treat a record of either version.
   */
  protected readonly sprays = sprayOfAnyVersion;
  /**
   * `listedWith` names the lists to follow and `sprayHistory` builds the sections from them, so
   * the two have to fit each other.
   */
  protected readonly sections = live(listedWith, sprayHistory);
}
