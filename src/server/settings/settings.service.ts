/*
 * Keeps the settings both in memory and in session storage. Once found, they are answered from
 * memory, and a save replaces them in both places.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedListSettings } from '@/server/transport/server-messages';

/** The settings in the last download. */
@Injectable({ providedIn: 'root' })
export class SettingsService {
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly key = 'settingsData';
  private settings: FeedListSettings | null = null;

  async loadSettings(): Promise<FeedListSettings | null> {
    // While the storage holds nothing, `settings` stays `null`, so each call asks the storage
    // again.
    this.settings ??= await this.sessionStorageService.loadValue<FeedListSettings>(this.key);
    return this.settings;
  }

  /** Returns a setting of the co-operative for this app, or `undefined` for the default. */
  async loadClientSetting<T>(name: string): Promise<T | undefined> {
    const settings = (await this.loadSettings())?.clientSettings?.[appConfig.appName]?.[name];
    // A setting of `false` or `0` is logged too, but still returned as it is.
    if (!settings) console.log(`SettingsService: no ${name} for ${appConfig.appName}`);
    return settings as T | undefined;
  }

  async saveSettings(settings: FeedListSettings): Promise<void> {
    // Memory comes first, so that readers get the new settings while they are still being written.
    this.settings = settings;
    await this.sessionStorageService.saveValue(this.key, settings);
  }
}
