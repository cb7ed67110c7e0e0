import type { Calendar } from './calendar.ts';
import type { SubjectSample } from './sample.ts';

const hour = 3_600_000;

/** When the milk tanker was at each farm, and when it will be there next. */
export function tankerArrivals({ halfDay }: Calendar): SubjectSample {
  const arrival = (hours: number, arrivalAtSiteStatus: string) => ({
    arrivalAtFarmNzt: halfDay(0) + hours * hour,
    arrivalAtSiteStatus,
  });
  return {
    farmData: {
      TANKER_ETA: {
        10234: [arrival(41, 'Estimated'), arrival(15.5, 'Estimated'), arrival(-8, 'Actual')],
        10871: [arrival(-6, 'Actual')],
        // It is late.
        20518: [arrival(-1, 'Estimated')],
        30077: [arrival(13, 'Estimated'), arrival(25, 'Estimated')],
      },
    },
  };
}
