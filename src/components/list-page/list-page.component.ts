import { Component, effect, inject, input, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { onPageEntered } from '@/components/page-entered';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { listen } from '@/core/events/listen';
import { type RecordListName } from '@/records/record-lists';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/**
 * A page with a list of the current farm. Its content scrolls, except for elements with the attribute `aboveList`
 * (tabs, the order of the list).
 */
@Component({
  selector: 'app-list-page',
  imports: [FarmSelectorComponent, IonContent, OnlineStatusBarComponent, PageHeaderComponent],
  template: `
    <page-header
      navigationMode="back"
      [allowDiaryLink]="allowDiaryLink()"
      [customCancelMethod]="customCancelMethod()"
    >
      {{ title() }}
    </page-header>
    <app-farm-selector />
    <ng-content select="[aboveList]" />
    <ion-content><ng-content /></ion-content>
    <app-online-status-bar />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class ListPageComponent {
  readonly title = input.required<string>();
  /** The name of the screen in analytics. */
  readonly screenName = input<ScreenName>();
  /** The list shown here. If set, analytics also count a view when somebody returns from adding a record. */
  readonly listName = input<RecordListName>();
  /** After a record was added from this list, the way back leads to the diary. */
  readonly allowDiaryLink = input(false);
  /** Called first when the user goes back. If it returns true, the page has already navigated. */
  readonly customCancelMethod = input<() => boolean>();

  private readonly content = viewChild.required(IonContent);
  private readonly pageHeader = viewChild.required(PageHeaderComponent);
  private readonly timesSeen = signal(0);
  private readonly gaService = inject(FirebaseAnalyticsService);

  constructor() {
    onPageEntered(() => this.seen());
    listen('record:added', (listName) => listName === this.listName() && this.seen());
    listen('pageHeaderComponent:cancelAction', () => this.listName() && this.seen());
    effect(() => {
      const name = this.screenName();
      if (this.timesSeen() && name) this.gaService.trackView(name);
    });
  }

  /** For the page's own `overrideBackButton`. */
  overrideBackButton(): boolean {
    return this.pageHeader().overrideBackButton();
  }

  scrollToTop() {
    void this.content().scrollToTop();
  }

  private seen() {
    this.timesSeen.update((times) => times + 1);
  }
}
