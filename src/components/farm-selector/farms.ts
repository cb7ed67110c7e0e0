import { type FarmSummary } from '@/records/farm-summary';
import { type FarmService } from '@/server/farm-data/farm.service';

/** The farms to choose from, by their numbers, and the one that the app works on. */
export interface Farms {
  all: FarmSummary[];
  current?: FarmSummary;
}

export async function loadFarms(farmService: FarmService): Promise<Farms> {
  const current = await farmService.loadCurrentFarmSummary();
  const all = (await farmService.loadFarmSummaries()) ?? [];
  return { all: [...all].sort((one, other) => one.id - other.id), current };
}

/** After the last farm comes the first. If the current one isn't in the list, it starts at the first or last one. */
export function neighbour(farms: FarmSummary[], current: FarmSummary | undefined, step: 1 | -1): FarmSummary {
  const position = farms.findIndex(({ id }) => id === current?.id);
  const from = position < 0 && step < 0 ? 0 : position;
  return farms.at((from + step) % farms.length)!;
}
