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
 * A page that lists what the current farm has. What is put inside scrolls; an element with the attribute `aboveList`
 * (tabs, the order of the list) stays where it is.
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
  /** Under which name analytics count each look at the page. */
  readonly screenName = input<ScreenName>();
  /** The list shown here. If set, analytics also count a view when somebody returns from adding a record. */
  readonly listName = input<RecordListName>();
  /** For a list from which records are added: after one was, the way back leads to the diary. */
  readonly allowDiaryLink = input(false);
  /** The page's own way back; true means that it has gone it. */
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

  /** The page's answer to the back key. */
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
