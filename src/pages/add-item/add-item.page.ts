import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { IconComponent } from '@/components/icon/icon.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { GlobalsService } from '@/core/analytics/globals.service';
import { EventService } from '@/core/events/event.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import type { ParametersOf } from '@/navigation/page-names';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

type Parameters = ParametersOf<'AddItemPage'>;

/** One choice among a few. The answer travels as an event, before the page that asked is seen again. */
@Component({
  selector: 'page-add-item',
  imports: [IconComponent, IonContent, PageHeaderComponent],
  template: `
    <page-header
      navigationMode="back"
      navigationColor="primary"
      statusBarBackgroundColor="#fff"
      statusBarColor="darkText"
      >{{ title() }}</page-header
    >
    <ion-content [forceOverscroll]="false">
      <div class="rows" role="listbox" [attr.aria-label]="title()">
        @for (item of items(); track $index) {
          <button
            class="row low"
            role="option"
            [attr.aria-selected]="item === selectedItem()"
            (click)="selectItem(item)"
          >
            <span class="tick" [class.on]="item === selectedItem()"><app-icon name="check" /></span>
            <span>{{ item }}</span>
          </button>
        }
      </div>
    </ion-content>
  `,
})
export class AddItemPage extends HiddenTabsBasePage {
  readonly title = input.required<Parameters['title']>();
  readonly items = input.required<Parameters['items']>();
  readonly selectedItem = input<Parameters['selectedItem']>();
  readonly selectItemEvent = input.required<Parameters['selectItemEvent']>();
  readonly type = input<Parameters['type']>();

  private readonly eventService = inject(EventService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly globalsService = inject(GlobalsService);
  private readonly navigationStack = inject(NavigationStack);

  protected override pageDidEnter() {
    if (this.type() === 'paddocksSort') {
      this.gaService.trackView(this.globalsService.GA_VIEW_PADDOCKS_SORT_CRITERIA);
    }
  }

  protected selectItem(item: string) {
    this.eventService.publish('AddItemPage', this.selectItemEvent(), [item]);
    void this.navigationStack.pop();
  }
}
