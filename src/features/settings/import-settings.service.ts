import { inject, Injectable } from '@angular/core';

import { ErrorService } from '@/core/errors/error.service';
import { mindaLive } from '@/records/external-provider';
import { type FarmProviderConfig, type FarmSummary } from '@/records/farm-summary';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { ApiService } from '@/server/transport/api.service';
import { success } from '@/server/transport/server-messages';

/** What a farm imports from its herd-records software. The server does it, for all of the farm's people. */
@Injectable({ providedIn: 'root' })
export class ImportSettingsService {
  private readonly apiService = inject(ApiService);
  private readonly errorService = inject(ErrorService);
  private readonly farmService = inject(FarmService);
  private readonly refreshService = inject(RefreshService);
  private readonly userSessionService = inject(UserSessionService);

  /** Fails with an `AppError` unless the server has taken the setting. Then brings what the server imports at once. */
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
    await this.refreshService
      .refreshFromApi(session)
      .catch((failure) => console.warn('The new import settings show after a later download:', failure));
    return config;
  }

  async hasImportedTreatments({ id }: FarmSummary): Promise<boolean> {
    const treatments = await this.farmService.load('animalTreatments', { ofFarm: id });
    return treatments.some(({ externalProvider }) => externalProvider === mindaLive);
  }
}
