import { type Moment } from '@/core/dates/time';

/** One of the farms that the user may see. */
export interface FarmSummary {
  /** The farm's number as farmers know it; records name it `farm.idFarmLogical`. */
  id: number;
  userFarmName?: string;
  globalFarmName?: string;
  /** Since when the user may see the farm's records. */
  accessStartDate?: number;
  /** Where else the farm's records come from. */
  configuredProviders?: Record<string, FarmProviderConfig | null>;
}

/** What is imported from another system. */
export interface FarmProviderConfig {
  enabled?: boolean;
  /** What was recorded there before that stays there; all is imported without it. */
  minimumTreatmentStartDate?: Moment | null;
  configLastUpdated?: Moment;
}

declare module '@/core/events/topics' {
  interface Topics {
    'farmSelector:selected': [farm: FarmSummary];
    /** Not by the user, but since their list of farms has changed. */
    'farmSelector:replaced': [before: FarmSummary, farm: FarmSummary];
  }
}
