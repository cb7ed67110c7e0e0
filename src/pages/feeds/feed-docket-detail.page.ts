/*
 * Shows a feed docket with its delivered items as rows of buttons. The docket is flattened into
 * lines that carry their depth, and the template turns that depth into indentation. Tapping a row
 * opens the declaration of its item, except for a blend, whose row is disabled and has no icon.
 * The closing note appears only when the docket names a distributor.
 */
import { Component, computed, inject, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { deliveredAmount, docketLines, docketStanding } from '@/features/feeds/dockets';
import { FeedDeclarationsService } from '@/features/feeds/feed-declarations.service';
import { type FeedDocket } from '@/records/feed-docket';

/** The lines of a delivery, each with the declaration that the feed suits dairy animals. */
@Component({
  selector: 'page-feed-docket-detail',
  imports: [IconComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="FEED DOCKET"
      screenName="FeedDocketDetail"
      [allowDiaryLink]="false"
      [shown]="shown()"
    >
      <h2 class="heading">Delivery Items</h2>
      <div class="rows">
        @for (line of lines(); track line) {
          <button
            class="row"
            [style.--depth]="line.depth"
            [disabled]="line.isBlend"
            (click)="declarations.view(line.item)"
          >
            <span>
              <span [class.name]="!line.depth">{{ line.item.productDescription }}</span>
              <span class="soft">{{ deliveredAmount(line.item) }}</span>
            </span>
            @if (!line.isBlend) {
              <app-icon name="diary" />
            }
          </button>
        }
      </div>
      @if (feedDocket().distributor; as distributor) {
        <p class="note">{{ distributor }} declares that this is suitable feed for lactating dairy animals</p>
      }
    </app-record-detail>
  `,
  styles: `
    .row {
      padding-left: calc(var(--gap-4) + var(--depth) * var(--gap-5));
    }
    .row > app-icon {
      color: var(--primary-ink);
    }
    .soft {
      display: block;
    }
  `,
})
export class FeedDocketDetailPage extends RecordDetailPage {
  readonly feedDocket = input.required<FeedDocket>();

  /**
   * Built by hand from the input in the shape that the detail component takes, since a docket is
   * not followed for changes here.
   */
  protected readonly shown = computed(() => ({
    records: [this.feedDocket()],
    standing: docketStanding(this.feedDocket()),
  }));
  /**
   * A line of depth 0 gets the name style and a padding of gap-4, while one of depth 2 gets gap-4
   * plus twice gap-5.
   */
  protected readonly lines = computed(() => docketLines(this.feedDocket()));
  /**
   * A template reaches only members of its class, so the imported function is exposed as one.
   */
  protected readonly deliveredAmount = deliveredAmount;
  protected readonly declarations = inject(FeedDeclarationsService);
}
