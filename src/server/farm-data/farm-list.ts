import { type FarmSummary } from '@/records/farm-summary';
import { feedKeys } from '@/records/feed-keys';
import { type SessionStorageService } from '@/server/storage/session-storage.service';

/** The farms that the user has access to. */
export async function loadFarmList(
  sessionStorageService: SessionStorageService,
): Promise<FarmSummary[] | null> {
  return farmsIn(await sessionStorageService.loadValue(feedKeys.FARMS_SUMMARY));
}

/** The list is stored as the server has sent it, so odd entries are dropped. */
export function farmsIn(stored: unknown): FarmSummary[] | null {
  return Array.isArray(stored) ? (stored as FarmSummary[]).filter((farm) => !!farm?.id) : null;
}
