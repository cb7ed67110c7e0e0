import { inject, Injectable } from '@angular/core';

import { Mutex } from '@/core/async/mutex';
import { ErrorService } from '@/core/errors/error.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { LocalSettingsService } from '@/server/storage/local-settings.service';

import { PushNotificationService } from './push-notification.service';

export type NotificationType = 'HYGIENE_CHECK';

const defaultSettings: readonly NotificationType[] = ['HYGIENE_CHECK'];

/** Saves which push messages each user of this phone wants. */
@Injectable({ providedIn: 'root' })
export class NotificationSettingsService {
  private readonly pushNotificationService = inject(PushNotificationService);
  private readonly localSettingsService = inject(LocalSettingsService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly errorService = inject(ErrorService);
  /** One registration at a time: the server keeps the last one, which must be the latest. */
  private readonly registrations = new Mutex();

  initialize(): void {
    this.pushNotificationService.registrationIdReceived$.subscribe((registrationId) => {
      if (!registrationId) return;
      this.renewRegistration().catch((error) =>
        console.error('Caught error trying to renew registration:', error),
      );
    });
  }

  async loadSettings(): Promise<NotificationType[]> {
    return this.localSettingsService.loadValue(await this.loadKey(), [...defaultSettings]);
  }

  async isNotificationTypeEnabled(type: NotificationType): Promise<boolean> {
    return (await this.loadSettings()).includes(type);
  }

  /** Saves nothing if the registration at the server fails. */
  saveSettings(types: readonly NotificationType[]): Promise<void> {
    return this.registrations.run(async () => {
      const key = await this.loadKey();
      await this.pushNotificationService.updateNotificationSettings(types);
      await this.localSettingsService.saveValue(key, types);
    });
  }

  private renewRegistration(): Promise<void> {
    return this.registrations.run(async () => {
      await this.pushNotificationService.updateNotificationSettings(await this.loadSettings());
    });
  }

  private async loadKey(): Promise<string> {
    const session = await this.userSessionService.loadSession();
    if (!session)
      return this.errorService.reject('Notification settings belong to a user, and none is signed in');
    return `notificationTypes:${session.userID}`;
  }
}
