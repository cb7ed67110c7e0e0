/*
 * Shows a feed application with its standing and a block of facts. The followed record and the
 * farm's lists arrive together in one signal, which is split into the record and the lists and
 * then joined again by two feature functions, so both parts of the page are worked out from the
 * same state.
 */
import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { feedFacts, feedStanding } from '@/features/feeds/feed-records';
import { type FeedApplication } from '@/records/feed-application';

@Component({
  selector: 'page-feed-detail',
  imports: [FactsComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="FEED APPLICATION" [records]="followed().records" [standing]="standing()">
      <app-facts [lines]="facts()" />
    </app-record-detail>
  `,
})
export class FeedDetailPage extends RecordDetailPage {
  readonly application = input.required<FeedApplication>();

  protected readonly followed = followRecords(
    this,
    'feedApplications',
    () => [this.application()],
    'allPaddocks',
    'feedProducts',
    'feedProductCabinetEntries',
  );
  /**
   * Exactly one record is followed, so the first entry is the one on the page.
   */
  private readonly shown = computed(() => this.followed().records[0]);
  /**
   * Lists that are not there yet count as empty, so the standing and facts can be computed before
   * the farm is known.
   */
  private readonly choice = computed(() => {
    const { farm } = this.followed();
    return {
      paddocks: farm?.allPaddocks ?? [],
      products: farm?.feedProducts ?? [],
      cabinet: farm?.feedProductCabinetEntries ?? [],
    };
  });
  protected readonly standing = computed(() => feedStanding(this.shown(), this.choice()));
  protected readonly facts = computed(() => feedFacts(this.shown(), this.choice()));
}
