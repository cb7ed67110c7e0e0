import { Injectable } from '@angular/core';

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

/** Keeps the session of the signed-in user. */
@Injectable({ providedIn: 'root' })
export class UserSessionService {
  loadSession(): Promise<UserSession | null> {
    throw new Error('not built yet');
  }

  updateSession(_session: UserSession): Promise<void> {
    throw new Error('not built yet');
  }

  /** The session with which the app may start, or null when the user has to sign in. */
  loadAndCheckSessionAtStartup(): Promise<UserSession | null> {
    throw new Error('not built yet');
  }

  isLoggedIn(): Promise<boolean> {
    throw new Error('not built yet');
  }

  /** Never fails. */
  logout(_userInitiated: boolean, _reason: string | null, _publishCompleted: boolean): Promise<void> {
    throw new Error('not built yet');
  }
}
