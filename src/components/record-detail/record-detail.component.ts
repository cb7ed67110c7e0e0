import { Component, computed, inject, input, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { CurrentFarmComponent } from '@/components/current-farm/current-farm.component';
import { type FactLine, FactsComponent } from '@/components/facts/facts.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { type Milestone, MilestonesComponent } from '@/components/milestones/milestones.component';
import { onPageEntered } from '@/components/page-entered';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { StageTrackComponent } from '@/components/stage-track/stage-track.component';
import { type AnalyticsEvent, type ScreenName } from '@/core/analytics/analytics-names';
import { type Message } from '@/core/texts/markup';
import { type RecordAction } from '@/actions/record-action';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** The green band at the top of a record's page: its stage, and what to do next. */
export interface RecordStanding<T> {
  readonly heading?: Message;
  readonly stages?: readonly string[];
  /** The index of the current stage, `stages.length` after the last one. */
  readonly at?: number;
  readonly messages?: readonly Message[];
  /** What to do next. */
  readonly actions?: readonly RecordAction<T>[];
  /** Further actions, shown below the facts. */
  readonly otherActions?: readonly RecordAction<T>[];
  readonly editedOn?: WayTo;
  /** The message that EDIT shows for records that have no form any more. */
  readonly notEdited?: string;
  /** The analytics event of EDIT. */
  readonly editCounts?: AnalyticsEvent;
}

/** The contents of a record's page, from top to bottom. */
export interface RecordDetail<T> {
  readonly standing: RecordStanding<T>;
  readonly facts?: readonly FactLine[];
  /** More facts, each with the heading over them: `{ 'Withholding Period': [{ Milk: '4 Days' }] }` */
  readonly parts?: Readonly<Record<string, readonly FactLine[]>>;
  /** Past and planned events. */
  readonly milestones?: readonly Milestone[];
}

/** The contents with the records themselves, for the actions. */
export type ShownPage<T, Page extends RecordDetail<T> = RecordDetail<T>> = Page & {
  readonly records: readonly T[];
};

/**
 * The inside of a record's page. Its content is shown after the first facts; with the attribute `aboveFacts` before
 * them, and with `inBand` in the band, before its buttons.
 */
@Component({
  selector: 'app-record-detail',
  imports: [
    ActionButtonsComponent,
    CurrentFarmComponent,
    FactsComponent,
    IonContent,
    MarkedTextComponent,
    MilestonesComponent,
    PageHeaderComponent,
    StageTrackComponent,
  ],
  template: `
    <page-header
      navigationMode="back"
      [allowDiaryLink]="allowDiaryLink()"
      [actionLabel]="canEdit() ? 'EDIT' : ''"
      (actionMethod)="edit()"
    >
      {{ title() }}
    </page-header>
    <ion-content>
      <section class="band">
        <app-current-farm />
        @if (standing().heading; as heading) {
          <!-- Where nothing else takes the focus, this does: keys scroll the page from here. -->
          <h2 tabindex="0"><app-marked-text [text]="heading" /></h2>
        }
        @if (standing().stages; as stages) {
          <app-stage-track [stages]="stages" [at]="standing().at" />
        }
        @for (message of standing().messages; track $index) {
          <p><app-marked-text [text]="message" /></p>
        }
        <ng-content select="[inBand]" />
        <app-action-buttons class="inverted" [actions]="standing().actions" [records]="shown().records" />
      </section>
      <ng-content select="[aboveFacts]" />
      @if (shown().facts; as facts) {
        <app-facts [lines]="facts" />
      }
      <app-action-buttons class="form" [actions]="standing().otherActions" [records]="shown().records" />
      <ng-content />
      @for (part of parts(); track $index) {
        <h2 class="heading">{{ part[0] }}</h2>
        <app-facts [lines]="part[1]" />
      }
      @if (shown().milestones; as milestones) {
        <h2 class="heading">Timeline</h2>
        <app-milestones [milestones]="milestones" />
      }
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
      margin-inline: calc(-1 * var(--beside));
      padding: var(--gap-4) calc(var(--gap-4) + var(--beside)) var(--gap-5);
      background: var(--secondary-deep);
      color: var(--light);
      text-align: center;
    }
    .band > h2 {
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
export class RecordDetailComponent<T extends AnyRecord> {
  readonly title = input.required<string>();
  readonly shown = input.required<ShownPage<T>>();
  readonly screenName = input<ScreenName>();
  /** False: the way back leads to the page below, also after a record was added. */
  readonly allowDiaryLink = input(true);

  protected readonly standing = computed(() => this.shown().standing);
  protected readonly parts = computed(() => Object.entries(this.shown().parts ?? {}));
  protected readonly canEdit = computed(() => !!(this.standing().editedOn ?? this.standing().notEdited));
  private readonly pageHeader = viewChild.required(PageHeaderComponent);
  private readonly alertService = inject(AlertService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationStack = inject(NavigationStack);

  constructor() {
    onPageEntered(() => {
      const name = this.screenName();
      if (name) this.gaService.trackView(name);
    });
  }

  /** For the page's own `overrideBackButton`. */
  overrideBackButton(): boolean {
    return this.pageHeader().overrideBackButton();
  }

  protected edit() {
    const { editedOn, notEdited, editCounts } = this.standing();
    if (notEdited) return void this.alertService.info(notEdited);
    if (editCounts) this.gaService.trackEvent(editCounts);
    void this.navigationStack.push(...editedOn!);
  }
}
