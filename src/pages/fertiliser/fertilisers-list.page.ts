/*
 * Lists the fertiliser and effluent applications of the farm under tabs that follow the live data,
 * and reports a view to analytics on entering.
 */
import { Component, inject } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { fertiliserTabs, listedWith } from '@/features/fertiliser/applications';
import { fertiliserApplications } from '@/features/fertiliser/screens';
import { Page } from '@/navigation/pages/page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';

/**
 * The zero width space in the title lets it wrap after the slash on a narrow screen.
 */
@Component({
  selector: 'page-fertilisers-list',
  imports: [RecordListComponent],
  template: `<app-record-list title="FERTILISER/&#8203;EFFLUENT" [of]="of" [tabs]="tabs()" />`,
})
export class FertilisersListPage extends Page {
  protected readonly of = fertiliserApplications;
  protected readonly tabs = live(listedWith, fertiliserTabs);
  private readonly gaService = inject(FirebaseAnalyticsService);

  /**
   * The view is reported here because the list is given no screenName.
   */
  protected override pageDidEnter() {
    this.gaService.trackView('FertiliserEffluentApplications');
  }
}
