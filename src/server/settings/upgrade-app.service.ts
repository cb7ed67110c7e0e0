/*
 * Compares the app's own version with those in the settings. Below the minimum, an upgrade is
 * essential; below the current version it is recommended, unless nobody is signed in or the user
 * has put it off; otherwise, and in a browser, it isn't required. `setRemindMeLater` stores the
 * time until which `getUpgradeLevel` leaves out the recommendation.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { DateService } from '@/core/dates/date.service';
import { addDays } from '@/core/dates/time';
import { AppVersionService } from '@/core/device/app-version.service';
import { EventService } from '@/core/events/event.service';
import { compareVersions } from '@/core/versions';
import { PlatformService } from '@/platform/platform.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { SettingsService } from './settings.service';

export type UpgradeLevel = 'notRequired' | 'recommended' | 'essential';

/** Unchecked values from the server: if a wrong one kept the app from starting, it couldn't download a better one. */
interface SupportedVersions {
  minimumSupportedVersion?: unknown;
  currentSupportedVersion?: unknown;
  nextReminderInDays?: unknown;
}

/** Whether the co-operative still supports this version of the app. */
@Injectable({ providedIn: 'root' })
export class UpgradeAppService {
  private readonly platformService = inject(PlatformService);
  private readonly eventService = inject(EventService);
  private readonly appVersionService = inject(AppVersionService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly dateService = inject(DateService);
  private readonly settingsService = inject(SettingsService);

  /** Publishes the upgrade level as an event, which opens the page for it. */
  async checkUpgradeLevel(): Promise<void> {
    const level = await this.getUpgradeLevel();
    if (level === 'essential') this.eventService.publish('user:essential-upgrade');
    else if (level === 'recommended') this.eventService.publish('user:recommended-upgrade');
    else this.eventService.publish('user:upgrade-not-required');
  }

  async getUpgradeLevel(): Promise<UpgradeLevel> {
    if (this.platformService.isBrowser()) return 'notRequired';
    const supported = await this.loadSupportedVersions();
    const own = this.getAppVersionNumber();
    // Anything that doesn't start with a digit has no effect: a missing version becomes the text
    // "undefined" and fails the test. A number such as 1.6 is compared as "1.6". If the app's own
    // version is unknown, it never counts as older.
    const isOlderThan = (version: unknown) =>
      !!own && /^\d/.test(String(version)) && compareVersions(own, String(version)) < 0;
    // The minimum is checked before the reminder is read, so an essential upgrade can't be put off
    // and is reported even while signed out.
    if (isOlderThan(supported?.minimumSupportedVersion)) return 'essential';
    if (!isOlderThan(supported?.currentSupportedVersion)) return 'notRequired';
    return (await this.isAfterReminder()) ? 'recommended' : 'notRequired';
  }

  /** `"1.53.0"`, or `""` if the phone doesn't return it. */
  getAppVersionNumber(): string {
    // Takes up to three numbers from the start and drops the rest: "1.52.0-rc1" gives "1.52.0",
    // and "1.52" stays as it is.
    return /^(?:\d+\.){0,2}\d+/.exec(this.appVersionService.getAppVersion() ?? '')?.[0] ?? '';
  }

  async isAfterReminder(): Promise<boolean> {
    const session = await this.userSessionService.loadSession();
    if (!session) return false;
    // Without a stored reminder the time is 0, which has long passed, so the recommendation is due
    // at once.
    const reminder = await this.sessionStorageService.loadValue(this.reminderKey(session.userID), 0);
    return reminder <= this.dateService.getCurrentTimestamp();
  }

  /** Returns `false` while signed out. */
  async setRemindMeLater(): Promise<boolean> {
    const session = await this.userSessionService.loadSession();
    if (!session) return false;
    // A missing setting or a word gives `NaN`. Like 0, it is falsy and leads to the default below.
    const days = Number.parseInt(String((await this.loadSupportedVersions())?.nextReminderInDays), 10);
    const reminder = addDays(
      this.dateService.getCurrentTimestamp(),
      days || appConfig.upgradeReminderInDaysDefault,
    );
    // On a full phone this doesn't fail as `saveValue` would: the choice then holds until the app
    // is closed.
    await this.sessionStorageService.rememberValue(this.reminderKey(session.userID), reminder);
    return true;
  }

  private async loadSupportedVersions(): Promise<SupportedVersions | undefined> {
    return (await this.settingsService.loadSettings())?.clientSettings?.[appConfig.appName];
  }

  private reminderKey(userID: number) {
    // This text is part of the stored data: under any other spelling, reminders already saved
    // would no longer be found.
    return `userData:upgradeReminderTimetamp:${userID}`;
  }
}
