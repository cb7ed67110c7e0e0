import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { FoldingSectionComponent } from '@/components/folding-section/folding-section.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { PracticesInfoService } from '@/features/support/practices-info.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { Page } from '@/navigation/pages/page';
import { type PracticesTopic } from '@/records/practices-info';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';

/** Topics of good practice, one of them unfolded at a time. */
@Component({
  selector: 'page-support-landing',
  imports: [
    FarmSelectorComponent,
    FoldingSectionComponent,
    IonContent,
    OnlineStatusBarComponent,
    PageHeaderComponent,
  ],
  template: `
    <page-header navigationMode="menu">SUPPORT</page-header>
    <app-farm-selector />
    <ion-content>
      <div class="rows">
        @for (topic of practicesTopics(); track topic.topicName) {
          <app-folding-section
            [heading]="topic.topicName"
            [open]="topic.topicName === selectedTopicName()"
            (openChange)="selectedTopicName.set($event ? topic.topicName : undefined)"
          >
            @for (subTopic of topic.subTopics; track $index) {
              <button class="row low go" (click)="openDetail(topic, $index)">
                <span>{{ subTopic.subTopicName }}</span>
              </button>
            }
          </app-folding-section>
        }
      </div>
    </ion-content>
    <app-online-status-bar />
  `,
  styles: `
    .go {
      padding-inline-start: var(--gap-6);
    }
  `,
})
export class SupportLandingPage extends Page {
  readonly expandMilk = input<boolean>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly practicesInfoService = inject(PracticesInfoService);

  protected readonly practicesTopics = live({ load: () => this.practicesInfoService.loadTopics() });
  protected readonly selectedTopicName = linkedSignal<string | undefined>(() =>
    this.expandMilk() ? 'Milk' : undefined,
  );

  protected override pageDidEnter() {
    this.gaService.trackView('Information_Landing');
  }

  override shouldShowMenu() {
    return true;
  }

  protected openDetail(practicesTopic: PracticesTopic, currentSubTopicIndex: number) {
    return this.navigationStack.push('PracticesDetailPage', { practicesTopic, currentSubTopicIndex });
  }
}
