import { inject, Injectable } from '@angular/core';

import { ErrorService } from '@/core/errors/error.service';
import { mindaLive } from '@/records/external-provider';
import { type FarmProviderConfig, type FarmSummary } from '@/records/farm-summary';
import { feedKeys } from '@/records/feed-keys';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ApiService } from '@/server/transport/api.service';
import { success } from '@/server/transport/server-messages';

/** What a farm imports from its herd-records software. The server does the import, for all users of the farm. */
@Injectable({ providedIn: 'root' })
export class ImportSettingsService {
  private readonly apiService = inject(ApiService);
  private readonly errorService = inject(ErrorService);
  private readonly farmService = inject(FarmService);
  private readonly refreshService = inject(RefreshService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly userSessionService = inject(UserSessionService);

  /** Throws an `AppError` unless the server has accepted the setting. Then downloads what it imports. */
  async saveImportSettings({ id }: FarmSummary, config: FarmProviderConfig): Promise<FarmProviderConfig> {
    const session = await this.userSessionService.loadSession();
    if (!session) return this.errorService.reject('Import settings need a user, and none is signed in');
    const object = { provider: mindaLive, idFarmLogical: id, ...config };
    const method = { name: 'upsertFarmProviderConfigs', object, returnTargetObject: false };
    const { responseCode, payload } = await this.apiService.feedPost(session.token, [
      { channel: 'TORV_FARM_PROVIDER_CONFIG', method },
    ]);
    if (responseCode !== success || payload?.[0]?.successful === false) {
      return this.errorService.reject(`Import settings were refused: ${responseCode} ${payload?.[0]?.error}`);
    }
    await this.keep(id, config);
    await this.refreshService
      .refreshFromApi(session)
      .catch((failure) => console.warn('The new import settings show after a later download:', failure));
    return config;
  }

  async hasImportedTreatments({ id }: FarmSummary): Promise<boolean> {
    const treatments = await this.farmService.load('animalTreatments', { ofFarm: id });
    return treatments.some(({ externalProvider }) => externalProvider === mindaLive);
  }

  /** Store it now: the next download brings the server's copy, but may fail. */
  private async keep(farmId: number, config: FarmProviderConfig) {
    const key = feedKeys.FARMS_SUMMARY;
    await this.sessionStorageService.changeValues([key], (values) => {
      const farms = values.get<(FarmSummary | null)[]>(key);
      if (!Array.isArray(farms)) return;
      const changed = farms.map((farm) => (farm?.id === farmId ? withProvider(farm, config) : farm));
      values.set(key, changed);
    });
    await this.farmService.updateCurrentFarm();
  }
}

function withProvider(
  { configuredProviders, ...farm }: FarmSummary,
  config: FarmProviderConfig,
): FarmSummary {
  const before = configuredProviders?.[mindaLive];
  return { ...farm, configuredProviders: { ...configuredProviders, [mindaLive]: { ...before, ...config } } };
}
