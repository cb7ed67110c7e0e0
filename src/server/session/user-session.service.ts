import { inject, Injectable } from '@angular/core';

import { Mutex } from '@/core/async/mutex';
import { appConfig } from '@/core/configuration/app-config';
import { EventService } from '@/core/events/event.service';
import { PlatformService } from '@/platform/platform.service';
import { SecureStorageService } from '@/server/storage/secure-storage.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ApiService } from '@/server/transport/api.service';

import { entriesDone } from './entries-done';
import { waitingNotice } from './waiting-notice';

export interface UserSession {
  /** The server's time of the last download. */
  apiLastUpdated: number;
  /** The device's time of the last download after which nothing waited to be sent: the last synchronisation. */
  localLastUpdated: number;
  userName: string;
  userID: number;
  token: string;
}

const sessionKey = 'userSession';
/** `true` after the first successful sign-on on this device. */
export const hasLoggedInKey = 'hasLoggedIn';
/** `true` if the stored session has ended, though the phone may have failed to delete it. */
const signedOutKey = 'signedOut';
const { messages } = appConfig;

/** Why the user is signed out, by the server's error. */
const signOutReasons: Record<string, string | undefined> = {
  TOKEN_INVALID_PASSWORD_CHANGED: messages.passwordChanged,
  TOKEN_INVALID_ACCESS_DENIED: messages.accessDenied,
};

/** Keeps the session of the signed-in user, and signs them out. */
@Injectable({ providedIn: 'root' })
export class UserSessionService {
  private readonly secureStorageService = inject(SecureStorageService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly apiService = inject(ApiService);
  private readonly eventService = inject(EventService);
  private readonly platformService = inject(PlatformService);
  private readonly entriesDone = inject(entriesDone);
  private readonly showWaiting = inject(waitingNotice);
  private readonly changes = new Mutex();
  /** `undefined` until it was read from the phone, `null` while signed out. Valid even if the phone can't store it. */
  private session?: UserSession | null;
  /** Last session that the server rejected. A form that is still open is saved under it. */
  private refusedSession?: UserSession;
  /** An extra sentence of the sign-out message. */
  private signOutHint = '';

  constructor() {
    this.eventService.subscribe(
      'user:logout-initiated',
      (userInitiated, reason) => void this.logout(userInitiated, reason ?? null, true),
    );
    this.eventService.subscribe('user:logout-immediate', () => void this.logout(true, null, false));
  }

  /** Returns `null` also if the session can't be read, as on a locked phone; the next call then tries again. */
  async loadSession(): Promise<UserSession | null> {
    if (this.session === undefined) {
      const stored = await this.readSession();
      // The user may have signed on or out meanwhile.
      if (this.session === undefined) this.session = stored;
    }
    return this.session ?? null;
  }

  /** For saving a record: also returns a session that the server has just ended. */
  async loadLastSession(): Promise<UserSession | undefined> {
    return (await this.loadSession()) ?? this.refusedSession;
  }

  /**
   * Signs the user out, once, because the server has rejected their session, or a sign-on that has none yet. A form that
   * is open can be finished first; its record is queued.
   */
  async endRefusedSession(errorID = '', session?: UserSession, signOutHint = ''): Promise<void> {
    if (session && !(await this.isCurrent(session))) return;
    if (session && session.token === this.refusedSession?.token) {
      // The sign-out is waiting for a form, which may have been saved meanwhile.
      this.signOutHint = signOutHint || this.signOutHint;
      return;
    }
    this.signOutHint = signOutHint;
    this.refusedSession = session ?? this.refusedSession;
    void this.signOutWhenDone(signOutReasons[errorID] ?? messages.sessionExpired, session);
  }

  updateSession(session: UserSession): Promise<void> {
    this.refusedSession = undefined;
    return this.changes.run(() => this.store(session));
  }

  /** Stores new time stamps of a session, unless its user has signed out meanwhile. */
  continueSession(session: UserSession, stamps: Partial<UserSession>): Promise<void> {
    return this.changes.run(async () => {
      if (await this.isCurrent(session)) await this.store({ ...this.session!, ...stamps });
    });
  }

  /**
   * Returns the session that has ended. In case the phone fails to delete it, `signedOutKey` is stored as well, and is
   * checked at the next start.
   */
  endSession(): Promise<UserSession | null | undefined> {
    return this.changes.run(async () => {
      const { session } = this;
      this.session = null;
      const warn = warnOf('The phone does not delete the session:');
      await Promise.all([
        this.secureStorageService.deleteValue(sessionKey).catch(warn),
        this.sessionStorageService.saveValue(signedOutKey, true).catch(warn),
      ]);
      return session;
    });
  }

  async isCurrent(session: UserSession): Promise<boolean> {
    return (await this.loadSession())?.token === session.token;
  }

  /**
   * Returns `null` if the user has to sign in. An iPhone keeps secure values when the app is removed: there a session
   * counts only if this installation has had a sign-on.
   */
  async loadAndCheckSessionAtStartup(): Promise<UserSession | null> {
    const session = await this.loadSession();
    if (!session || !this.platformService.isIOS()) return session;
    const hasLoggedIn = await this.sessionStorageService.loadValue(hasLoggedInKey, false);
    return hasLoggedIn ? session : null;
  }

  async isLoggedIn(): Promise<boolean> {
    return Boolean(await this.loadAndCheckSessionAtStartup());
  }

  /**
   * Never fails: without a connection, the session ends on this phone only. That happens first, since after a fatal
   * error the app may stop at any moment. Only a user who has asked to sign out waits for the server; otherwise the
   * sign-in page opens at once, before the user begins a record for which there is no farm any more.
   */
  async logout(userInitiated: boolean, reason: string | null, publishCompleted: boolean): Promise<void> {
    const session = await this.endSession();
    if (!session) console.log('logoutInternal called but already logged out.  Returning');
    const response =
      session && this.apiService.logout(session.token).catch(warnOf('Logout failed with error:'));
    if (userInitiated) {
      const hideWaiting = await this.showWaiting('Logging out');
      await response;
      await hideWaiting();
    }
    // After two sign-outs in a row, the next user may have signed on before the second one has its response.
    if (publishCompleted && !this.session) this.eventService.publish('user:logout-completed', reason);
  }

  private async signOutWhenDone(reason: string, session?: UserSession) {
    await this.entriesDone();
    if (session && !(await this.isCurrent(session))) return;
    const message = [reason, this.signOutHint].join(' ').trim();
    this.eventService.publish('user:logout-initiated', false, message);
  }

  private async readSession(): Promise<UserSession | null | undefined> {
    try {
      const hasEnded = await this.sessionStorageService.loadValue(signedOutKey, false);
      return hasEnded ? null : await this.secureStorageService.loadValue<UserSession>(sessionKey);
    } catch (failure) {
      console.warn('The phone does not give out the session:', failure);
      return undefined;
    }
  }

  private async store(session: UserSession): Promise<void> {
    this.session = session;
    try {
      await this.secureStorageService.saveValue(sessionKey, session);
      await this.sessionStorageService.deleteValue(signedOutKey);
    } catch (failure) {
      console.warn('The phone does not store the session, which ends with the app:', failure);
    }
  }
}

function warnOf(message: string) {
  return (failure: unknown) => console.warn(message, failure);
}
