/*
 * Trades credentials for a token, uses the token for a full download, and stores the session last,
 * so that a sign-on which fails before that leaves no new session behind. Sign-ons share one mutex
 * and a count of successes, by which a waiting call sees that it is no longer needed. Once the
 * session is stored, analytics and push notifications are set up, and queued records are sent in
 * the background.
 */
import { inject, Injectable } from '@angular/core';

import { Mutex } from '@/core/async/mutex';
import { DateService } from '@/core/dates/date.service';
import { AppError } from '@/core/errors/app-error';
import { ErrorService } from '@/core/errors/error.service';
import { feedKeys } from '@/records/feed-keys';
import { FarmService } from '@/server/farm-data/farm.service';
import { FeedApiService } from '@/server/feed/feed-api.service';
import { FeedListService } from '@/server/feed/feed-list.service';
import { FeedStorageService } from '@/server/feed/feed-storage.service';
import { PushNotificationService } from '@/server/push/push-notification.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ApiService } from '@/server/transport/api.service';
import { type LogonResponse, success } from '@/server/transport/server-messages';

import { EulaService } from './eula.service';
import { hasLoggedInKey, UserSessionService } from './user-session.service';

/** Signs a user on. That succeeds only when all data of their farms is stored on the device. */
@Injectable({ providedIn: 'root' })
export class LogonService {
  private readonly apiService = inject(ApiService);
  private readonly errorService = inject(ErrorService);
  private readonly farmService = inject(FarmService);
  private readonly feedListService = inject(FeedListService);
  private readonly feedApiService = inject(FeedApiService);
  private readonly feedStorageService = inject(FeedStorageService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly dateService = inject(DateService);
  private readonly eulaService = inject(EulaService);
  private readonly pushNotificationService = inject(PushNotificationService);
  private readonly signOns = new Mutex();
  private succeeded = 0;

  /**
   * Fails with an `AppError`. A second sign-on waits for the first; if that has succeeded, it returns `false` and does
   * nothing.
   */
  logon(userName: string, passwordOrOtp: string, isOtp = false): Promise<boolean> {
    // Read before waiting for the mutex. Two calls made at 0: if the first succeeds the count is
    // 1, and the second sees 1 > 0 and returns `false`; if the first fails it stays 0, and the
    // second sends its own credentials.
    const before = this.succeeded;
    return this.signOns.run(async () => {
      if (this.succeeded > before) return false;
      const response = isOtp
        ? await this.apiService.logonWithOneTimePassword(passwordOrOtp)
        : await this.apiService.logon(userName, passwordOrOtp);
      await this.handleResponse(response);
      await this.completeLogon(userName, response);
      this.succeeded++;
      void this.sendQueued();
      return true;
    });
  }

  /**
   * Must return normally only on success, since `logon` goes on to the download as soon as this
   * resolves. `errorID` matters only for code -2, where an unknown one counts as wrong
   * credentials.
   */
  private async handleResponse({ logonResult }: LogonResponse): Promise<void> {
    const { responseCode, errorID } = logonResult;
    if (responseCode === success) return;
    if (responseCode === '-3') return this.errorService.rejectWithNoAccessToFarmData();
    if (responseCode !== '-2') {
      return this.errorService.reject(`Unknown logonResult.responseCode: ${responseCode}`);
    }
    switch (errorID) {
      case 'LOGIN_FAILED_NOT_ACTIVATED':
        return this.errorService.rejectWithAccountNotActivated();
      case 'LOGIN_FAILED_ACCESS_DENIED':
        return this.errorService.rejectWithAccessDenied();
      case 'LOGIN_FAILED_OTP_TOKEN_ERROR':
        return this.errorService.reject(`Received errorID ${errorID}`);
      default:
        return this.errorService.rejectWithInvalidUserNameOrPassword();
    }
  }

  private async completeLogon(userName: string, { logonResult: { token, userID } }: LogonResponse) {
    // Has to come before `updateSession`: the download ends whatever session the device holds,
    // which would include the new one.
    const apiLastUpdated = await this.downloadEverything(token);
    await this.userSessionService.updateSession({
      apiLastUpdated,
      localLastUpdated: this.dateService.getCurrentTimestamp(),
      userName,
      userID,
      token,
    });
    // Without this flag, `loadAndCheckSessionAtStartup` ignores the stored session on an iPhone.
    await this.sessionStorageService.rememberValue(hasLoggedInKey, true);
    await this.eulaService.enableCollectionIfEulaAccepted(userID);
    this.pushNotificationService.registerForNotifications();
  }

  /** Sends records that were saved before the last session ended. The sign-on doesn't wait for it. */
  private async sendQueued(): Promise<void> {
    try {
      await this.farmService.submitQueuedRecords();
    } catch (failure) {
      if (!(failure instanceof AppError)) throw failure;
      console.warn('What waits could not be sent after the sign-on:', failure);
    }
  }

  private async downloadEverything(token: string): Promise<number> {
    try {
      // `null` asks for everything, not just changes. The old session is ended only after this has
      // arrived, so a failed request leaves it alone.
      const download = await this.feedListService.feedList(token, null, this.feedStorageService.channels);
      // The phone may still have the session of another user, whose farms are replaced now.
      await this.userSessionService.endSession();
      await this.feedApiService.processFeedListResponse(download);
      // True for a missing feed as well as for a `null` one. An empty array passes as data, so a
      // user with an empty list keeps that list.
      if (!download.feeds['FARMS_SUMMARY']?.data) {
        // Their farms are none of this user's. The next refresh asks for the list again.
        await this.sessionStorageService.deleteValue(feedKeys.FARMS_SUMMARY);
      }
      return download.timestamp;
    } catch (failure) {
      // Passed on unchanged, to keep its message for the user. After `endSession`, a failure
      // leaves nobody signed in, because `updateSession` is not reached.
      if (failure instanceof AppError) throw failure;
      console.error(failure);
      return this.errorService.reject('The first download could not be stored');
    }
  }
}
