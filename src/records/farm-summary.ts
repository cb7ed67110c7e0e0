/** One of the farms that the user may see. */
export interface FarmSummary {
  /** The farm's number as farmers know it; records name it `farm.idFarmLogical`. */
  id: number;
  userFarmName?: string;
  globalFarmName?: string;
  /** Since when the user may see the farm's records. */
  accessStartDate?: number;
  /** Where else the farm's records come from, and when that was last set up. */
  configuredProviders?: Record<string, { configLastUpdated?: number }>;
}

declare module '@/core/events/topics' {
  interface TopicPayloads {
    'farmSelector:selected': [farm: FarmSummary];
  }
}
