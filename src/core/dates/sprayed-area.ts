import { addDays, type Moment } from './time';

export interface SprayedArea {
  readonly appliedDate: Moment;
  readonly withholdingPeriod?: number | null;
}

/** When animals may graze again after a spray of an earlier version; its withholding period counts in whole days. */
export function getAgrichemicalEstimatedClearTimeStamp({
  appliedDate,
  withholdingPeriod,
}: SprayedArea): Moment {
  return addDays(appliedDate, withholdingPeriod ?? 0);
}
