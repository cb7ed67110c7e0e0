/** Farms, users and records that a server begins with. */
export interface Sample {
  farms: unknown[];
}
