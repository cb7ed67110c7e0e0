/*
 * Lists the feed records of the farm in sections. The names in listedWith choose which farm lists
 * are loaded, and feedSections turns them into what the template shows.
 */
import { Component } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { feedSections, listedWith } from '@/features/feeds/feed-records';
import { feedApplications } from '@/features/feeds/screens';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-feed-records-list',
  imports: [ListPageComponent, RecordSectionsComponent],
  template: `
    <app-list-page title="FEED RECORDS" screenName="FeedRecords">
      <app-record-sections [sections]="sections()" [of]="of" />
    </app-list-page>
  `,
})
export class FeedRecordsListPage extends Page {
  protected readonly of = feedApplications;
  /**
   * listedWith and feedSections belong together: the lists reach the function in the order in
   * which they are named.
   */
  protected readonly sections = live(listedWith, feedSections);
}
