/*
 * Renders the help of one pillar, which the `page` input picks from `pillarHelp`. The introduction
 * and the requirement are there for each page. An entry with an `achievement` also gets the
 * heading with the logo, the button and the verification section, and a click passes that
 * achievement on to `openPlan`.
 */
import { Component, computed, inject, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { InfoElementComponent } from '@/components/info-element/info-element.component';
import { CommunityService } from '@/navigation/portal/community.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type PillarAchievement, type PillarHelp, pillarHelp, verification } from './pillar-help';

/** Shows what a pillar asks of a farm, with a link to where farmers record their achievements. */
@Component({
  selector: 'app-pillar-help',
  imports: [IconComponent, InfoElementComponent],
  template: `
    <!-- Focusable, so that keys can scroll the text: the page may have no other control. -->
    <header class="card" tabindex="0">
      @if (help().achievement) {
        <h2><img src="assets/imgs/plx-logo.svg" alt="" />The Plexa</h2>
      }
      <p>{{ help().introduction }}</p>
    </header>
    <app-info-element [infoElementConfig]="help().requirement" />
    @if (help().achievement; as achievement) {
      <div class="record">
        <button class="button" (click)="openPlan(achievement)">
          Record Your Achievements<app-icon name="out" />
        </button>
        <p class="soft">{{ achievement.note }}</p>
      </div>
      <app-info-element [infoElementConfig]="verification" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    header {
      margin-bottom: var(--gap-2);
    }
    h2 {
      display: flex;
      align-items: center;
      gap: var(--gap-3);
      padding-bottom: var(--gap-3);
      font-size: var(--text-title);
      font-weight: 700;
    }
    img {
      width: 36px;
      height: 36px;
    }
    .record {
      display: grid;
      gap: var(--gap-3);
      padding: var(--gap-2) var(--gap-4) var(--gap-4);
      text-align: center;
    }
    .button {
      --icon: var(--icon-small);
      border-radius: var(--radius-round);
    }
  `,
})
export class PillarHelpComponent {
  readonly page = input.required<keyof typeof pillarHelp>();
  /**
   * Templates only see members of the class, so the imported constant needs this field.
   */
  protected readonly verification = verification;
  /**
   * Widened to `PillarHelp`, because some entries have no `achievement` property in their exact
   * type and the template reads it for each page.
   */
  protected readonly help = computed((): PillarHelp => pillarHelp[this.page()]);

  private readonly communityService = inject(CommunityService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  protected openPlan({ query, anchor, event }: PillarAchievement) {
    // The address is passed as a function, so it is made when `openUrlAndLogin` calls for it. The
    // promise isn't awaited: the tracking below doesn't depend on how the opening ends.
    void this.communityService.openUrlAndLogin(() => this.communityService.getPlxUrl(query, anchor));
    // Only the entry `PeoplePillarHelpMqfPage` has an event; the other buttons open their page
    // untracked.
    if (event) this.gaService.trackEvent(event);
  }
}
