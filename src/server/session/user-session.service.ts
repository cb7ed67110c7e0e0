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
  /** The device's time of the last download, shown as the last synchronisation. */
  localLastUpdated: number;
  userName: string;
  userID: number;
  token: string;
}

const sessionKey = 'userSession';
/** Says that a sign-on has once succeeded on this device. */
export const hasLoggedInKey = 'hasLoggedIn';
/** Says that the session which the phone may still have has ended. */
const signedOutKey = 'signedOut';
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
  private readonly apiService = inject(ApiService);
  private readonly eventService = inject(EventService);
  private readonly platformService = inject(PlatformService);
  private readonly entriesDone = inject(entriesDone);
  private readonly showWaiting = inject(waitingNotice);
  private readonly changes = new Mutex();
  /** What the app goes by once the phone has given it out, whatever can be stored of it. Null while nobody is signed in. */
  private session?: UserSession | null;
  /** The session that the server has ended last. Its user may still be saving something. */
  private refused?: UserSession;
  /** What they are told besides, also when they save it only after the refusal. */
  private comfort = '';

  constructor() {
    this.eventService.subscribe(
      'user:logout-initiated',
      (userInitiated, reason) => void this.logout(userInitiated, reason ?? null, true),
    );
    this.eventService.subscribe('user:logout-immediate', () => void this.logout(true, null, false));
  }

  /** Where a phone doesn't give it out now, as one that is still locked, the next who asks tries again. */
  async loadSession(): Promise<UserSession | null> {
    if (this.session === undefined) {
      const stored = await this.readSession();
      // Meanwhile somebody may have signed on or out.
      if (this.session === undefined) this.session = stored;
    }
    return this.session ?? null;
  }

  /** For saving what a person has entered, even if the server has ended their session a moment ago. */
  async loadLastSession(): Promise<UserSession | undefined> {
    return (await this.loadSession()) ?? this.refused;
  }

  /**
   * The server takes nothing any more from a session, or from a sign-on that has none yet: its user has to sign in
   * again, and is told why, once. Who is filling in a form finishes it first, and what they save waits.
   */
  async endRefusedSession(errorID = '', session?: UserSession, comfort = ''): Promise<void> {
    if (session && !(await this.isCurrent(session))) return;
    const isKnown = !!session && this.refused?.token === session.token;
    if (comfort || !isKnown) this.comfort = comfort;
    if (isKnown) return;
    this.refused = session ?? this.refused;
    void this.signOutWhenDone(refusals[errorID] ?? messages.sessionExpired, session);
  }

  updateSession(session: UserSession): Promise<void> {
    this.refused = undefined;
    return this.changes.run(() => this.keep(session));
  }

  /** Keeps new time stamps of a session, unless its user has signed out meanwhile. */
  continueSession(session: UserSession): Promise<void> {
    return this.changes.run(async () => {
      if (await this.isCurrent(session)) await this.keep(session);
    });
  }

  /**
   * From here on nobody is signed in; answers who was. A phone that doesn't delete the session finds a mark beside it at
   * the next start.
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
   * The session with which the app may start, or null when the user has to sign in. An iPhone keeps secure values
   * when the app is removed: there a session counts only if this installation has seen a sign-on.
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
   * Never fails: without a connection the server isn't told, but the session is gone all the same. It goes first,
   * since after a fatal error the app may end at any moment. Who hasn't asked for it is led to the sign-in at once,
   * before they begin to enter something for which there is no farm any more.
   */
  async logout(userInitiated: boolean, reason: string | null, publishCompleted: boolean): Promise<void> {
    const session = await this.endSession();
    if (!session) console.log('logoutInternal called but already logged out.  Returning');
    const answer =
      session && this.apiService.logout(session.token).catch(warnOf('Logout failed with error:'));
    if (userInitiated) {
      const hideWaiting = await this.showWaiting('Logging out');
      await answer;
      await hideWaiting();
    }
    // Where it was done twice, the next user may be there before the second one hears from the server.
    if (publishCompleted && !this.session) this.eventService.publish('user:logout-completed', reason);
  }

  private async signOutWhenDone(reason: string, session?: UserSession) {
    await this.entriesDone();
    if (session && !(await this.isCurrent(session))) return;
    const told = [reason, this.comfort].join(' ').trim();
    this.eventService.publish('user:logout-initiated', false, told);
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

  private async keep(session: UserSession): Promise<void> {
    this.session = session;
    try {
      await this.secureStorageService.saveValue(sessionKey, session);
      await this.sessionStorageService.deleteValue(signedOutKey);
    } catch (failure) {
      console.warn('The phone does not store the session, which ends with the app:', failure);
    }
  }
}

function warnOf(what: string) {
  return (failure: unknown) => console.warn(what, failure);
}
