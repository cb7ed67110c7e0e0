import { Component, computed, inject, input, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { CurrentFarmComponent } from '@/components/current-farm/current-farm.component';
import { onPageEntered } from '@/components/page-entered';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { StageTrackComponent } from '@/components/stage-track/stage-track.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { type RecordAction } from '@/navigation/actions/record-action';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo } from '@/navigation/way-to';
import { type FeedRecord } from '@/records/feed-object-base';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** How a record stands: the green band at the top of its page. */
export interface RecordStanding<T> {
  readonly heading: string;
  readonly stages?: readonly string[];
  /** The stage it is in; the number of stages once all are behind it. */
  readonly at?: number;
  readonly messages?: readonly string[];
  /** What is to be done next. */
  readonly actions?: readonly RecordAction<T>[];
  /** What can be done besides; the page shows it among the facts. */
  readonly otherActions?: readonly RecordAction<T>[];
  readonly editedOn?: WayTo;
}

/** A whole detail page; what follows the band is put inside: facts, buttons, a timeline. */
@Component({
  selector: 'app-record-detail',
  imports: [
    ActionButtonsComponent,
    CurrentFarmComponent,
    IonContent,
    PageHeaderComponent,
    StageTrackComponent,
  ],
  template: `
    <page-header
      navigationMode="back"
      allowDiaryLink
      [actionLabel]="canEdit() ? 'EDIT' : ''"
      (actionMethod)="edit()"
    >
      {{ title() }}
    </page-header>
    <ion-content>
      <section class="band">
        <app-current-farm />
        <h2>{{ standing().heading }}</h2>
        @if (standing().stages; as stages) {
          <app-stage-track [stages]="stages" [at]="standing().at" />
        }
        @for (message of standing().messages; track $index) {
          <p>{{ message }}</p>
        }
        <app-action-buttons class="inverted" [actions]="standing().actions" [records]="records()" />
      </section>
      <ng-content />
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    .band {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--gap-3);
      padding: var(--gap-4) var(--gap-4) var(--gap-5);
      background: var(--secondary-deep);
      color: var(--light);
      text-align: center;
    }
    h2 {
      font-size: var(--text-title);
      line-height: 1.25;
      text-wrap: balance;
    }
    p {
      font-size: var(--text-strong);
      font-weight: 600;
    }
  `,
})
export class RecordDetailComponent<T extends FeedRecord> {
  readonly title = input.required<string>();
  readonly records = input.required<T[]>();
  readonly standing = input.required<RecordStanding<T>>();
  readonly screenName = input.required<ScreenName>();

  protected readonly canEdit = computed(() => {
    const { editedOn } = this.standing();
    return !!editedOn && this.navigationService.pageExists(editedOn[0]);
  });
  private readonly pageHeader = viewChild.required(PageHeaderComponent);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly navigationStack = inject(NavigationStack);

  constructor() {
    onPageEntered(() => this.gaService.trackView(this.screenName()));
  }

  /** The page's answer to the back key. */
  overrideBackButton(): boolean {
    return this.pageHeader().overrideBackButton();
  }

  protected edit() {
    void this.navigationStack.push(...this.standing().editedOn!);
  }
}
