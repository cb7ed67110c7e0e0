import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { listen } from '@/core/events/listen';
import { WebSettingsService } from '@/navigation/portal/web-settings.service';
import { KeyService } from '@/records/key.service';
import { type PracticesInfoConfig, type PracticesTopic } from '@/records/practices-info';
import { FeedListService } from '@/server/feed/feed-list.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { isPracticesInfo } from './practices-shape';

/** The practices that the co-operative has sent, else those that came with the app. */
@Injectable({ providedIn: 'root' })
export class PracticesInfoService {
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly key = inject(KeyService).getClientSettingsKey(
    inject(FeedListService).getPracticesSettingType(),
  );
  private readonly webSettingsService = inject(WebSettingsService);
  private practicesInfoConfig?: Promise<PracticesInfoConfig>;

  constructor() {
    listen('PracticesInfoService', 'feed:refreshed', () => this.forceReload());
  }

  async loadTopics(): Promise<readonly PracticesTopic[]> {
    const { topics } = await this.loadConfig();
    return topics.map((topic) => ({
      ...topic,
      subTopics: topic.subTopics.filter(({ type }) => type !== 'practicesPage'),
    }));
  }

  /** The next load reads storage again. */
  forceReload(): void {
    this.practicesInfoConfig = undefined;
  }

  private loadConfig(): Promise<PracticesInfoConfig> {
    const config = (this.practicesInfoConfig ??= this.readConfig());
    config.catch(() => this.forceReload());
    return config;
  }

  private async readConfig(): Promise<PracticesInfoConfig> {
    const stored = await this.sessionStorageService.loadValue<Partial<PracticesInfoConfig>>(this.key);
    const isKnown = stored?.specVersion === appConfig.practicesConfigSpecVersion;
    if (isKnown && isPracticesInfo(stored)) return stored;
    if (stored) {
      const fault = isKnown ? 'a broken shape' : `version ${stored.specVersion}`;
      console.warn(`PracticesInfoService: the stored practices have ${fault}, taking the app's own`);
    }
    return this.loadDefaultConfig();
  }

  /** Loads the file when it is asked for first: it isn't needed to start the app. */
  private async loadDefaultConfig(): Promise<PracticesInfoConfig> {
    const config = await import('@/assets/data/practices-info.config.json');
    const text = JSON.stringify(config.default)
      .replaceAll('{serviceTeam}', appConfig.serviceTeamPhoneNumber)
      .replaceAll('{website}', this.webSettingsService.getBaseUrlQuenlowBusiness());
    return JSON.parse(text) as PracticesInfoConfig;
  }
}
