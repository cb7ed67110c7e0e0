import { addDays, addMonths, type Day, type Moment, type Now } from '@/core/dates/time';
import {
  type ExtendedMilkCoolingCheck,
  type ExtendedMilkCoolingMilking,
  ExtendedMilkCoolingVat,
} from '@/records/mhc-month-data';
import { withLastReadings, withStatus } from '@/records/mhc-status';

export type Milking = 'milking1' | 'milking2';

const mostVats = 3;

/** Changes a milking. */
export function withMilking(
  check: ExtendedMilkCoolingCheck,
  vatNumber: number,
  milking: Milking,
  entered: Partial<ExtendedMilkCoolingMilking>,
): ExtendedMilkCoolingCheck {
  const vats = check.vats.map((vat) =>
    vat.vatNumber === vatNumber ? { ...vat, [milking]: { ...vat[milking], ...entered } } : vat,
  );
  return withStatus({ ...check, vats });
}

/** `earlier` is the check as it was when it had this duration: its last readings come back. */
export function withDuration(
  check: ExtendedMilkCoolingCheck,
  milkingTime: '<4hr' | '>4hr',
  earlier?: ExtendedMilkCoolingCheck,
): ExtendedMilkCoolingCheck {
  return withStatus(withLastReadings({ ...check, milkingTime }, earlier));
}

/** The end of today, or of the day after the month: a check may begin on the last evening and end the next morning. */
export function latestTime(month: Day, { tomorrow }: Now): Moment {
  const lastQuarterHour = -15 * 60_000;
  return Math.min(tomorrow, addDays(addMonths(month, 1), 1)) + lastQuarterHour;
}

export function canAddVat({ vats }: ExtendedMilkCoolingCheck): boolean {
  return vats.length < mostVats;
}

export function withAnotherVat(check: ExtendedMilkCoolingCheck): ExtendedMilkCoolingCheck {
  const vat = { ...new ExtendedMilkCoolingVat(check.vats.length + 1) };
  return withStatus({ ...check, vats: [...check.vats, vat] });
}

export function withoutLastVat(check: ExtendedMilkCoolingCheck): ExtendedMilkCoolingCheck {
  return withStatus({ ...check, vats: check.vats.slice(0, -1) });
}
