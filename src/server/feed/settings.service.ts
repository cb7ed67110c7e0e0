import { Injectable } from '@angular/core';

import { type FeedListSettings } from '@/server/transport/server-messages';

/** The settings that came with the last download. */
@Injectable({ providedIn: 'root' })
export class SettingsService {
  loadSettings(): Promise<FeedListSettings | null> {
    throw new Error('not built yet');
  }

  saveSettings(_settings: FeedListSettings): Promise<void> {
    throw new Error('not built yet');
  }
}
