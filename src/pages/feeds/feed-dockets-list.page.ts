/*
 * Lists the feed dockets of the farm in a single section, above two fixed notes on how long the
 * documents are kept and what they are accepted for. The section is derived from live farm data,
 * while the record description tells the list component how to treat its entries.
 */
import { Component } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { docketSection, feedDockets } from '@/features/feeds/dockets';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-feed-dockets-list',
  imports: [ListPageComponent, RecordSectionsComponent],
  template: `
    <app-list-page title="FEED DOCUMENTS" screenName="FeedDocuments">
      <app-record-sections [sections]="sections()" [of]="feedDockets" />
      <p class="note">
        When you order your Grainor™ products or blends from Quenlow, the required delivery documentation will
        be stored here for 4 years so you don’t have to keep the paper copies.
      </p>
      <p class="note">
        This documentation complies with NZCP1 requirements for purchased stock feed and is acceptable for
        your Farm Diary Assessment.
      </p>
    </app-list-page>
  `,
  styles: `
    app-record-sections {
      --details: nowrap;
    }
  `,
})
export class FeedDocketsListPage extends Page {
  protected readonly feedDockets = feedDockets;
  /**
   * The component takes a list of sections, so the one section is wrapped in an array even when
   * there are no dockets.
   */
  protected readonly sections = live('feedDockets', (dockets) => [docketSection(dockets)]);
}
