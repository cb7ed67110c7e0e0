/*
 * Holds one yes-or-no setting in memory, so that callers get it without waiting. `initialize`
 * starts a first read and repeats it after each `feed:refreshed` event; until the first read has
 * finished, the answer is `false`.
 */
import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';

import { SettingsService } from './settings.service';

/** Whether farms import their treatments from the herd-records software for good, or still on trial. */
@Injectable({ providedIn: 'root' })
export class ClientSettingsService {
  private readonly settingsService = inject(SettingsService);
  private readonly eventService = inject(EventService);
  private mindaIntegrationFullyLive = false;

  initialize(): void {
    void this.initializeConfig();
    this.eventService.subscribe('feed:refreshed', () => void this.initializeConfig());
  }

  async initializeConfig(): Promise<void> {
    const config = await this.settingsService.loadClientSetting<{ mindaIntegrationFullyLive?: boolean }>(
      'mindaConfig',
    );
    // If the config or its flag is gone, a former `true` goes back to `false`.
    this.mindaIntegrationFullyLive = Boolean(config?.mindaIntegrationFullyLive);
  }

  isMindaIntegrationFullyLive(): boolean {
    return this.mindaIntegrationFullyLive;
  }
}
