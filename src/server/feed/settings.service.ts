import { inject, Injectable } from '@angular/core';

import { KeyService } from '@/records/key.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedListSettings } from '@/server/transport/server-messages';

/** The settings that came with the last download. */
@Injectable({ providedIn: 'root' })
export class SettingsService {
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly key = inject(KeyService).getSettingsKey();
  private settings: FeedListSettings | null = null;

  async loadSettings(): Promise<FeedListSettings | null> {
    this.settings ??= await this.sessionStorageService.loadValue<FeedListSettings>(this.key);
    return this.settings;
  }

  async saveSettings(settings: FeedListSettings): Promise<void> {
    this.settings = settings;
    await this.sessionStorageService.saveValue(this.key, settings);
  }
}
