/*
 * Introduces the app in a few slides and then continues the startup. The template walks through a
 * constant list, and its button changes from "Next" to "Let's Get Started" on the last slide,
 * while "Skip" is there throughout. Finishing and skipping share one method: it tracks the event,
 * records for the signed-in user that the welcome was seen, and only then navigates.
 */
import { Component, inject } from '@angular/core';

import { SlideComponent } from '@/components/slides/slide.component';
import { SlidesComponent } from '@/components/slides/slides.component';
import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { StatusBarService } from '@/core/device/status-bar.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { StartupPageService } from '@/navigation/start/startup-page.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { UserSessionService } from '@/server/session/user-session.service';

/**
 * One slide of the welcome. The title goes to the slide component as its heading, and the
 * description is projected into it as a paragraph.
 */
interface WelcomeSlide {
  image: string;
  title: string;
  description: string;
}

/**
 * The slides appear in this order. Buttons adapt by themselves when an entry is added or removed,
 * as the template asks the slides component whether it is at the last one. Entries are tracked by
 * identity, which works because the list is never rebuilt.
 */
const slidesContent: readonly WelcomeSlide[] = [
  {
    image: 'assets/imgs/welcome/welcome-slide-01.svg',
    title: 'Add Animal Treatments',
    description:
      'Record a treatment for one cow or for many in a few taps, in the shed and without a signal too.',
  },
  {
    image: 'assets/imgs/welcome/welcome-slide-02.svg',
    title: 'Auto-Populate Treatment Details',
    description:
      'Choose the treatment, and doses and withholding periods can be filled in as they were last time: less to type, less to get wrong.',
  },
  {
    image: 'assets/imgs/welcome/welcome-slide-03.svg',
    title: 'Monthly Hygiene Check',
    description: 'Tick off each check of the month, and see when it was done and by whom.',
  },
  {
    image: 'assets/imgs/welcome/welcome-slide-04.svg',
    title: 'Reports',
    description: 'Go through your records in no time with your team, your vet or the farm dairy assessor.',
  },
];

/** Shown once to each new user. */
@Component({
  selector: 'page-welcome',
  imports: [SlideComponent, SlidesComponent],
  template: `
    <app-slides #slides>
      @for (slide of slidesContent; track slide) {
        <app-slide [image]="slide.image" [heading]="slide.title">
          <p>{{ slide.description }}</p>
        </app-slide>
      }
      <footer>
        @if (slides.isLast()) {
          <button class="button" (click)="done()">Let's Get Started</button>
        } @else {
          <button class="button" (click)="slides.next()">Next</button>
        }
        <button class="link" (click)="skip()">Skip</button>
      </footer>
    </app-slides>
  `,
})
export class WelcomePage extends Page {
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly startupPageService = inject(StartupPageService);
  private readonly statusBarService = inject(StatusBarService);
  private readonly userSessionService = inject(UserSessionService);

  /**
   * Makes the module constant visible to the template.
   */
  protected readonly slidesContent = slidesContent;

  /**
   * Tracked on initialisation and not in pageDidEnter, so that entering the page again doesn't
   * count as another view.
   */
  protected override onInit() {
    this.gaService.trackView('WelcomeScreen');
  }

  protected override pageDidEnter() {
    this.statusBarService.updateStatusBar('#ffffff', 'darkText');
  }

  /**
   * Differs from done only in the tracked event: a user who skips has seen the welcome too and
   * isn't shown it again.
   */
  protected skip() {
    return this.navigateDefault('WelcomeScreenSkipped');
  }

  protected done() {
    return this.navigateDefault('WelcomeScreenCompleted');
  }

  /**
   * The event is tracked first, so it is counted even when no session is found.
   */
  private async navigateDefault(event: AnalyticsEvent): Promise<void> {
    this.gaService.trackEvent(event);
    const session = await this.userSessionService.loadSession();
    // The mark belongs to a user ID, so without a session there is nobody to store it for. That is
    // only logged, and the navigation below still runs.
    if (session) await this.startupPageService.userHasSeenWelcome(session.userID);
    else console.warn('User completed welcome screen but no longer logged in');
    // Waits for the mark to be stored; otherwise the startup could find the welcome still unseen
    // and bring the user back here.
    await this.navigationService.navigateOnStartup();
  }
}
