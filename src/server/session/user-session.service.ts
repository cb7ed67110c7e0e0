import { inject, Injectable } from '@angular/core';

import { Turns } from '@/core/async/turns';
import { appConfig } from '@/core/configuration/app-config';
import { EventService } from '@/core/events/event.service';
import { PlatformService } from '@/platform/platform.service';
import { KeyService } from '@/records/key.service';
import { SecureStorageService } from '@/server/storage/secure-storage.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ApiService } from '@/server/transport/api.service';

import { waitingNotice } from './waiting-notice';

export interface UserSession {
  /** The version of the stored data's shape; when the app has a newer one, everything is downloaded again. */
  appFeedVersion: number;
  /** The server's time of the last download. */
  apiLastUpdated: number;
  /** The device's time of the last download, shown as the last synchronisation. */
  localLastUpdated: number;
  userName: string;
  userID: number;
  token: string;
}

const sessionKey = 'userSession';
const { messages } = appConfig;

const refusals: Record<string, string | undefined> = {
  TOKEN_INVALID_PASSWORD_CHANGED: messages.passwordChanged,
  TOKEN_INVALID_ACCESS_DENIED: messages.accessDenied,
};

/** Keeps the session of the signed-in user, and signs them out. */
@Injectable({ providedIn: 'root' })
export class UserSessionService {
  private readonly secureStorageService = inject(SecureStorageService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly keyService = inject(KeyService);
  private readonly apiService = inject(ApiService);
  private readonly eventService = inject(EventService);
  private readonly platformService = inject(PlatformService);
  private readonly showWaiting = inject(waitingNotice);
  private readonly changes = new Turns();
  /** The session that the server has ended last. Its user may still be saving something. */
  private refused?: UserSession;

  constructor() {
    const name = 'UserSessionService';
    this.eventService.subscribe(
      'user:logout-initiated',
      (userInitiated, reason) => void this.logout(userInitiated, reason ?? null, true),
      name,
    );
    this.eventService.subscribe('user:logout-immediate', () => void this.logout(true, null, false), name);
  }

  loadSession(): Promise<UserSession | null> {
    return this.secureStorageService.loadValue<UserSession>(sessionKey);
  }

  /** For saving what a person has entered, even if the server has ended their session a moment ago. */
  async loadLastSession(): Promise<UserSession | undefined> {
    return (await this.loadSession()) ?? this.refused;
  }

  /**
   * The server takes nothing any more from a session, or from a sign-on that has none yet: its user has to sign in
   * again, and is told why, once.
   */
  async endRefusedSession(errorID = '', session?: UserSession, comfort = ''): Promise<void> {
    if (session) {
      const isCurrent = await this.isCurrent(session);
      if (!isCurrent || this.refused?.token === session.token) return;
      this.refused = session;
    }
    const reason = [refusals[errorID] ?? messages.sessionExpired, comfort].join(' ').trim();
    this.eventService.publish('UserSessionService', 'user:logout-initiated', [false, reason]);
  }

  updateSession(session: UserSession): Promise<void> {
    this.refused = undefined;
    return this.changes.take(() => this.secureStorageService.saveValue(sessionKey, session));
  }

  /** Keeps new time stamps of a session, unless its user has signed out meanwhile. */
  continueSession(session: UserSession): Promise<void> {
    return this.changes.take(async () => {
      if (await this.isCurrent(session)) await this.secureStorageService.saveValue(sessionKey, session);
    });
  }

  async isCurrent(session: UserSession): Promise<boolean> {
    return (await this.loadSession())?.token === session.token;
  }

  /**
   * The session with which the app may start, or null when the user has to sign in. An iPhone keeps secure values
   * when the app is removed: there a session counts only if this installation has seen a sign-on.
   */
  async loadAndCheckSessionAtStartup(): Promise<UserSession | null> {
    const session = await this.loadSession();
    if (!session || !this.platformService.isIOS()) return session;
    const hasLoggedIn = await this.sessionStorageService.loadValue(
      this.keyService.getHasLoggedInKey(),
      false,
    );
    return hasLoggedIn ? session : null;
  }

  async isLoggedIn(): Promise<boolean> {
    return Boolean(await this.loadAndCheckSessionAtStartup());
  }

  /**
   * Never fails: without a connection the server isn't told, but the session is gone all the same. It goes first,
   * since after a fatal error the app may end at any moment.
   */
  async logout(userInitiated: boolean, reason: string | null, publishCompleted: boolean): Promise<void> {
    let hideWaiting: (() => Promise<void>) | undefined;
    try {
      const session = await this.takeSession();
      if (userInitiated) hideWaiting = await this.showWaiting('Logging out');
      if (session) await this.apiService.logout(session.token);
      else console.log('logoutInternal called but already logged out.  Returning');
    } catch (failure) {
      console.warn('Logout failed with error:', failure);
    }
    await hideWaiting?.();
    if (publishCompleted) this.eventService.publish('UserSessionService', 'user:logout-completed', [reason]);
  }

  private takeSession(): Promise<UserSession | null> {
    return this.changes.take(async () => {
      const session = await this.loadSession();
      if (session) await this.secureStorageService.deleteValue(sessionKey);
      return session;
    });
  }
}
