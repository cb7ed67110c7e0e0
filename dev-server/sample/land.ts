import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { personOn } from './users.ts';

/** What each record of the land says of itself. Somebody wrote it down on its day, or today when that is to come. */
export function landRecord({ day }: Calendar, farm: number, name: string, from: number) {
  return {
    externalGUID: guidOf(`${farm} ${name}`),
    active: true,
    farm: { id: null, idFarmLogical: farm },
    lastUpdatedUser: personOn(farm).id,
    lastUpdatedDate: day(Math.min(from, 0)),
  };
}
