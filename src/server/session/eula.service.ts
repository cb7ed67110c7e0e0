import { inject, Injectable } from '@angular/core';

import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { UserSessionService } from './user-session.service';

const acceptedKey = (userID: number) => `appAcceptedEULA2:${userID}`;

/** Remembers who has accepted the licence agreement on this device. Analytics are sent only for these users. */
@Injectable({ providedIn: 'root' })
export class EulaService {
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly userSessionService = inject(UserSessionService);

  async initialize(): Promise<void> {
    const session = await this.userSessionService.loadSession();
    if (session) await this.initializeLoggedInUser(session.userID);
    else await this.gaService.setCollectionEnabled(false);
  }

  async initializeLoggedInUser(userID: number): Promise<void> {
    await this.gaService.setCollectionEnabled(await this.hasAcceptedEula(userID));
  }

  async hasAcceptedEula(userID: number): Promise<boolean> {
    return Boolean(await this.sessionStorageService.loadValue(acceptedKey(userID)));
  }

  async acceptEula(userID: number): Promise<void> {
    await this.sessionStorageService.rememberValue(acceptedKey(userID), true);
    await this.enableCollectionIfEulaAccepted(userID);
  }

  /** Counts a sign-on: called after each, and again when a user accepts the agreement after their first. */
  async enableCollectionIfEulaAccepted(userID: number): Promise<void> {
    if (!(await this.hasAcceptedEula(userID))) return;
    await this.gaService.setCollectionEnabled(true);
    this.gaService.trackEvent('Logon');
  }
}
