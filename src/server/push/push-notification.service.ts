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

/** Just after its owner has allowed notifications, a phone may not have a token yet. */
const timeForPermission = 1000;

/** Tells the server where its messages reach this device, and keeps the message whose tap opened the app. */
@Injectable({ providedIn: 'root' })
export class PushNotificationService {
  /** The last token that came while a user was signed in, and each later one. */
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
    onPushMessage((message) => this.receivedNotification(message)).catch(logFailure('hears no messages'));
  }

  /** Asks the phone's owner where needed; nobody has to wait for it. */
  registerForNotifications(): void {
    if (this.platformService.isBrowser()) return;
    this.askForRegistration().catch(logFailure('could not register'));
  }

  /** Completes also when there is nobody or nothing to register. */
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

  /** Once what they remind of has been opened. */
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

  /** Android's question sends the app to the background and back, which brings a download, and that comes here again. */
  private async mayNotify(): Promise<boolean> {
    const permission = await loadPushPermission();
    if (permission !== 'prompt' || this.isAsking) return permission === 'granted';
    this.isAsking = true;
    try {
      const isAllowed = await askForPushPermission();
      if (isAllowed) await new Promise((resolve) => setTimeout(resolve, timeForPermission));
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
    const { responseCode = success } =
      (await this.apiService.registerDevice(token, registrationID, types, fcmRegistrationID)) ?? {};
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
