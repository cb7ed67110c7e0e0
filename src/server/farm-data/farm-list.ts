import { type FarmSummary } from '@/records/farm-summary';
import { feedKeys } from '@/records/feed-keys';
import { type SessionStorageService } from '@/server/storage/session-storage.service';

/** The farms that the user has access to. The list is stored as the server has sent it, so odd entries are dropped. */
export async function loadFarmList(
  sessionStorageService: SessionStorageService,
): Promise<FarmSummary[] | null> {
  const farms = await sessionStorageService.loadValue<FarmSummary[]>(feedKeys.FARMS_SUMMARY);
  return Array.isArray(farms) ? farms.filter((farm) => !!farm?.id) : null;
}
