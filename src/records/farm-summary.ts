import { type Moment } from '@/core/dates/time';

/** One of the farms that the user may see. */
export interface FarmSummary {
  /** The number that farmers know. Records call it `farm.idFarmLogical`. */
  id: number;
  userFarmName?: string;
  globalFarmName?: string;
  /** Since when the user may see the farm's records. */
  accessStartDate?: number;
  /** Other systems from which the farm's records are imported. */
  configuredProviders?: Record<string, FarmProviderConfig | null>;
}

export interface FarmProviderConfig {
  enabled?: boolean;
  /** Treatments that began before this date aren't imported. Without it, all are. */
  minimumTreatmentStartDate?: Moment | null;
  configLastUpdated?: Moment;
}

declare module '@/core/events/topics' {
  interface Topics {
    'farmSelector:selected': [farm: FarmSummary];
    /**
     * The current farm changed because the user lost access to it, not because they chose another one. Without a new one if
     * they have no farm any more.
     */
    'farmSelector:replaced': [before: FarmSummary, farm?: FarmSummary];
  }
}
