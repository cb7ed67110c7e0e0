/*
 * Shows one subtopic at a time and lets the user go round through all of a topic by swiping or
 * with the footer buttons. An index signal drives it: the current subtopic is computed from it,
 * and the template and the analytics effect both follow that. The footer is hidden when there is
 * just one subtopic.
 */
import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { beginStep } from '@/components/prev-next-footer/begin-step';
import { PrevNextFooterComponent } from '@/components/prev-next-footer/prev-next-footer.component';
import { SwipeDirective } from '@/components/swipe/swipe.directive';
import { InfoElementComponent } from '@/components/info-element/info-element.component';
import { moveFocusOn } from '@/navigation/focus';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { type PracticesTopic } from '@/records/practices-info';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** The pages of a topic, to swipe through. After the last comes the first. */
@Component({
  selector: 'page-practices-detail',
  imports: [InfoElementComponent, IonContent, PageHeaderComponent, PrevNextFooterComponent, SwipeDirective],
  template: `
    <page-header navigationMode="back">{{ subTopic().pageTitle }}</page-header>
    <ion-content>
      <article (swiped)="move($event)">
        @for (element of subTopic().elements; track element) {
          <app-info-element [infoElementConfig]="element" />
        }
      </article>
    </ion-content>
    @if (practicesTopic().subTopics.length > 1) {
      <page-prev-next-footer
        prevMode="clear"
        nextMode="active"
        (prevActionMethod)="move(-1)"
        (nextActionMethod)="move(1)"
      />
    }
  `,
  styles: `
    article {
      min-height: 100%;
      padding-bottom: var(--gap-6);
    }
  `,
})
export class PracticesDetailPage extends HiddenTabsBasePage {
  readonly practicesTopic = input.required<PracticesTopic>();
  readonly currentSubTopicIndex = input.required<number>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly content = viewChild.required(IonContent);
  /**
   * Starts from the input but can be changed by move. If the input changes, the index goes back to
   * the new value; a plain computed couldn't be written to.
   */
  private readonly index = linkedSignal(() => this.currentSubTopicIndex());
  protected readonly subTopic = computed(() => this.practicesTopic().subTopics[this.index()]);

  constructor() {
    super();
    // Reads the topic and the current subtopic, so it runs for the first page and again after each
    // move to another one. The required inputs may be read here, since the effect runs later than
    // the constructor.
    effect(() => {
      const { topicName } = this.practicesTopic();
      this.gaService.trackView(`Information_Detail`);
      this.gaService.trackView(`Information_${topicName}`);
      this.gaService.trackView(`Information_${topicName}_${this.subTopic().subTopicName}`);
    });
  }

  protected move(by: 1 | -1) {
    const { length } = this.practicesTopic().subTopics;
    // The heading is looked up through a function, so it can be found once the new page is
    // rendered and not only as it is now.
    moveFocusOn(this.injector, () => this.host.querySelector('h1'));
    // Wraps at both ends. With 4 subtopics, going on from 3 gives (3 + 1 + 4) % 4 = 0, and going
    // back from 0 gives (0 - 1 + 4) % 4 = 3. Adding the length is needed because -1 % 4 is -1 in
    // JavaScript. With a single subtopic a swipe stays at 0.
    this.index.update((index) => (index + by + length) % length);
    void beginStep(this.content());
  }
}
