/*
 * Presents the latest release content and then continues the startup. The content is fetched once
 * when the page is created and rendered by the external template. Finishing records for the
 * signed-in user that it was seen, which has to happen before the navigation.
 */
import { Component, inject } from '@angular/core';

import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { SlideComponent } from '@/components/slides/slide.component';
import { SlidesComponent } from '@/components/slides/slides.component';
import { StatusBarService } from '@/core/device/status-bar.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { StartupPageService } from '@/navigation/start/startup-page.service';
import { WhatNewContentService } from '@/navigation/start/what-new-content.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { UserSessionService } from '@/server/session/user-session.service';

/** Shown once to each user after an update. */
@Component({
  selector: 'page-whats-new',
  imports: [MarkedTextComponent, SlideComponent, SlidesComponent],
  templateUrl: './whats-new.page.html',
})
export class WhatsNewPage extends Page {
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly startupPageService = inject(StartupPageService);
  private readonly statusBarService = inject(StatusBarService);
  private readonly userSessionService = inject(UserSessionService);
  /**
   * Read synchronously in a field initializer, so the slides don't change while the page is open.
   */
  protected readonly slidesContent = inject(WhatNewContentService).getLatestContent();

  protected override pageDidEnter() {
    // Tracked here, so each entry of the page counts as a view.
    this.gaService.trackView('WhatsNew');
    this.statusBarService.updateStatusBar('#ffffff', 'darkText');
  }

  protected async done() {
    this.gaService.trackEvent('WhatsNewCompleted');
    const session = await this.userSessionService.loadSession();
    // The mark is stored by user ID, so another user of the same device has a mark of their own.
    // Without a session the step is skipped with a warning, and the user still moves on.
    if (session) await this.startupPageService.userHasSeenWhatsNew(session.userID);
    else console.warn('User completed whats new screen but no longer logged in');
    // Comes last, so that the startup doesn't meet an unstored mark and open this page again.
    await this.navigationService.navigateOnStartup();
  }
}
