/*
 * Gathers the facts that `firstPage` decides on, and records which pages a user has finished.
 * Loading reads the session, the licence consent and the stored footprint; the two `userHasSeen`
 * methods write the footprint back. A caller records a page first and then asks again for the next
 * one.
 */
import { inject, Injectable } from '@angular/core';

import { AppVersionService } from '@/core/device/app-version.service';
import type { UpgradeLevel } from '@/server/settings/upgrade-app.service';
import { EulaService } from '@/server/session/eula.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { firstPage, type StartingPoint } from './first-page';
import { WhatNewContentService } from './what-new-content.service';

/** The versions of the app of which a user has seen the welcome or the news. */
const footprintKey = (userID: number) => `appVersionFootprint:${userID}`;

/** Which page a user must see next, and which ones they have seen. */
@Injectable({ providedIn: 'root' })
export class StartupPageService {
  private readonly appVersionService = inject(AppVersionService);
  private readonly eulaService = inject(EulaService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly whatsNewContentService = inject(WhatNewContentService);

  async loadStartupPage(upgrade: UpgradeLevel) {
    const session = await this.userSessionService.loadAndCheckSessionAtStartup();
    // A missing session leaves `user` undefined, which leads to the login unless an upgrade comes
    // first.
    return firstPage({
      upgrade,
      user: session ? await this.loadUser(session.userID) : undefined,
      // Without a known version, it couldn't be recorded as seen.
      latestNews: this.appVersionService.getAppVersion() && this.whatsNewContentService.getLatestContentKey(),
    });
  }

  async userHasSeenWelcome(userID: number): Promise<void> {
    // Starts the footprint afresh. Even without a known version the stored list is empty rather
    // than null, and that difference keeps the welcome from returning.
    await this.saveFootprint(userID, () => []);
  }

  async userHasSeenWhatsNew(userID: number): Promise<void> {
    // Keeps the earlier versions: `1.52.0` becomes `1.52.0, 1.53.0`. A repeated call adds the
    // version twice, which does no harm to the search in `firstPage`.
    await this.saveFootprint(userID, (footprint) => footprint);
  }

  private async loadUser(userID: number): Promise<StartingPoint['user']> {
    // The three reads don't depend on each other, so they run side by side. If one rejects, no
    // page is chosen.
    const [hasAcceptedEula, hasSeenIntro, footprint] = await Promise.all([
      this.eulaService.hasAcceptedEula(userID),
      this.sessionStorageService.loadValue<boolean>(`intro:${userID}`),
      this.loadFootprint(userID),
    ]);
    return { hasAcceptedEula, hasSeenIntro: Boolean(hasSeenIntro), footprint };
  }

  private loadFootprint(userID: number): Promise<string[] | null> {
    return this.sessionStorageService.loadValue<string[]>(footprintKey(userID));
  }

  private async saveFootprint(userID: number, kept: (footprint: string[]) => string[]): Promise<void> {
    const footprint = kept((await this.loadFootprint(userID)) ?? []);
    // `concat` adds a string as one entry and an empty array as none, so an unknown version leaves
    // no gap in the list.
    const version = this.appVersionService.getAppVersion() ?? [];
    await this.sessionStorageService.rememberValue(footprintKey(userID), footprint.concat(version));
  }
}
