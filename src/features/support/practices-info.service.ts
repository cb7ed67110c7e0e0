/*
 * Supplies the practice topics: the stored ones if their version fits and at least one is usable,
 * otherwise those from a JSON file of the app. The first load starts the reading and keeps its
 * promise, which later and simultaneous loads share. A refreshed feed or a failed reading drops
 * that promise, so the next load reads again.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { listen } from '@/core/events/listen';
import { WebSettingsService } from '@/navigation/portal/web-settings.service';
import { clientSettingKey } from '@/records/feed-keys';
import { type PracticesInfoConfig, type PracticesTopic } from '@/records/practices-info';
import { FeedListService } from '@/server/feed/feed-list.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { usableTopics } from './practices-shape';

/** The practices that the co-operative has sent, or else those that are part of the app. */
@Injectable({ providedIn: 'root' })
export class PracticesInfoService {
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly key = clientSettingKey(inject(FeedListService).getPracticesSettingType());
  private readonly webSettingsService = inject(WebSettingsService);
  private topics?: Promise<readonly PracticesTopic[]>;

  constructor() {
    listen('feed:refreshed', () => this.forceReload());
  }

  async loadTopics(): Promise<readonly PracticesTopic[]> {
    this.topics ??= this.readTopics();
    // Without this a failed reading would stay in the field and fail every later load. The caller
    // still gets the error from the await below.
    this.topics.catch(() => this.forceReload());
    // Copies each topic, so the kept ones retain their "practicesPage" entries. A topic with no
    // other pages is returned with an empty list.
    return (await this.topics).map((topic) => ({
      ...topic,
      subTopics: topic.subTopics.filter(({ type }) => type !== 'practicesPage'),
    }));
  }

  /** Reads storage again at the next load. */
  forceReload(): void {
    this.topics = undefined;
  }

  private async readTopics(): Promise<readonly PracticesTopic[]> {
    const stored = await this.sessionStorageService.loadValue<Partial<PracticesInfoConfig>>(this.key);
    // The comparison is strict: a stored number 1 doesn't fit the text '1'.
    const isKnown = stored?.specVersion === appConfig.practicesConfigSpecVersion;
    const topics = isKnown ? usableTopics(stored.topics) : [];
    if (topics.length) return topics;
    if (stored) {
      const fault = isKnown ? 'a broken shape' : `version ${stored.specVersion}`;
      console.warn(`PracticesInfoService: the stored practices have ${fault}, taking the app's own`);
    }
    return this.loadDefaultTopics();
  }

  /** Loaded on demand, since the app doesn't need it to start. */
  private async loadDefaultTopics(): Promise<readonly PracticesTopic[]> {
    const config = await import('@/assets/data/practices-info.config.json');
    // Replacing in the JSON text reaches placeholders at any depth. The inserted values go in
    // unescaped, so a quote or backslash in them would break the parsing.
    const text = JSON.stringify(config.default)
      .replaceAll('{serviceTeam}', appConfig.serviceTeamPhoneNumber)
      .replaceAll('{website}', this.webSettingsService.getBaseUrlQuenlowBusiness());
    return (JSON.parse(text) as PracticesInfoConfig).topics;
  }
}
