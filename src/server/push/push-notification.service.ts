import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

import { appConfig } from '@/core/configuration/app-config';
import { ErrorService } from '@/core/errors/error.service';
import { PlatformService } from '@/platform/platform.service';
import {
  applePushToken,
  askForPushPermission,
  clearShownNotifications,
  createNotificationChannel,
  loadPushPermission,
  onPushMessage,
  type PushMessage,
  receivePushTokens,
} from '@/platform/push';
import { UserSessionService } from '@/server/session/user-session.service';
import { LocalSettingsService } from '@/server/storage/local-settings.service';
import { ApiService } from '@/server/transport/api.service';
import { ConfigService } from '@/server/transport/config.service';
import { success } from '@/server/transport/server-messages';

const registrationIdKey = 'notificationRegistrationId';

/** In milliseconds: just after the user has allowed notifications, the phone may not have a token yet. */
const delayAfterPermission = 1000;

/** Registers this phone for push messages, and keeps the message whose tap has opened the app. */
@Injectable({ providedIn: 'root' })
export class PushNotificationService {
  /** The phone's token for push messages, whenever it arrives while a user is signed in. */
  readonly registrationIdReceived$ = new BehaviorSubject<string | null>(null);

  private readonly platformService = inject(PlatformService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly localSettingsService = inject(LocalSettingsService);
  private readonly apiService = inject(ApiService);
  private readonly configService = inject(ConfigService);
  private readonly errorService = inject(ErrorService);
  private pendingNotification: PushMessage | null = null;
  private isAsking = false;

  initialize(): void {
    if (this.platformService.isBrowser()) return;
    createNotificationChannel({
      id: 'fcm_default_channel',
      name: appConfig.androidNotificationChannelName,
      importance: 3,
    }).catch(logFailure('attempting to create channel got error'));
    onPushMessage((message) => this.receivedNotification(message)).catch(logFailure('gets no messages'));
  }

  /** Asks the user for permission if needed. Runs in the background. */
  registerForNotifications(): void {
    if (this.platformService.isBrowser()) return;
    this.askForRegistration().catch(logFailure('could not register'));
  }

  /** Does nothing while signed out, or if the phone has no token. */
  async updateNotificationSettings(types: readonly string[]): Promise<void> {
    const fcmRegistrationID = await this.localSettingsService.loadValue<string>(registrationIdKey);
    if (!fcmRegistrationID) {
      console.log('updateNotificationSettings: no stored registration ID.  No need to call API');
      return;
    }
    const session = await this.userSessionService.loadAndCheckSessionAtStartup();
    if (!session) {
      console.log('updateNotificationSettings: user not logged in.  No need to call API');
      return;
    }
    await this.register(session.token, fcmRegistrationID, types);
  }

  getAndClearPendingNotification(): PushMessage | null {
    const notification = this.pendingNotification;
    this.pendingNotification = null;
    return notification;
  }

  clearAllNotifications(): void {
    clearShownNotifications();
  }

  private async askForRegistration() {
    if (!(await this.mayNotify())) {
      console.log('PushNotificationService.checkPermission: notifications will not work.');
      return;
    }
    await receivePushTokens((token) => {
      this.receivedRegistration(token).catch(logFailure('could not keep the registration'));
    });
  }

  /** Android's question pauses the app. The refresh after the resume then calls this again, which mustn't ask twice. */
  private async mayNotify(): Promise<boolean> {
    const permission = await loadPushPermission();
    if (permission !== 'prompt' || this.isAsking) return permission === 'granted';
    this.isAsking = true;
    try {
      const isAllowed = await askForPushPermission();
      if (isAllowed) await new Promise((resolve) => setTimeout(resolve, delayAfterPermission));
      return isAllowed;
    } finally {
      this.isAsking = false;
    }
  }

  private async receivedRegistration(token: string) {
    await this.localSettingsService.saveValue(registrationIdKey, token);
    if (await this.userSessionService.isLoggedIn()) this.registrationIdReceived$.next(token);
    else console.log('User logged out. Not proceeding with RegisterDevice call');
  }

  private receivedNotification(message: PushMessage) {
    if (!Object.keys(message).length) console.error('pushNotificationService - received empty message');
    if (message.tap === 'background') this.pendingNotification = message;
  }

  private async register(token: string, fcmRegistrationID: string, types: readonly string[]): Promise<void> {
    await this.configService.whenLoaded();
    if (!this.configService.isRegisterDeviceEnabledForServerType()) {
      console.log('RegisterDevice is skipped for this type of server');
      return;
    }
    const registrationID = this.platformService.isIOS() ? await this.loadAppleToken() : fcmRegistrationID;
    const { responseCode = success } = await this.apiService.registerDevice(
      token,
      registrationID,
      types,
      fcmRegistrationID,
    );
    if (responseCode !== success) {
      return this.errorService.reject(`RegisterDevice failed with responseCode: ${responseCode}`);
    }
  }

  private async loadAppleToken(): Promise<string> {
    const token = await applePushToken();
    if (token) return token;
    throw this.errorService.createUserVisibleAppError(
      appConfig.messages.pushNotificationsDisabledIOS,
      'Unable to Save',
    );
  }
}

function logFailure(what: string) {
  return (failure: unknown) => console.error(`PushNotificationService: ${what}:`, failure);
}
