import { addDays, addMonths, type Day, type Moment, type Now } from '@/core/dates/time';
import {
  type ExtendedMilkCoolingCheck,
  type ExtendedMilkCoolingMilking,
  ExtendedMilkCoolingVat,
  statusOf,
  withVats,
} from '@/records/mhc-month-data';

export type Milking = 'milking1' | 'milking2';

const mostVats = 3;

/** Changes a milking, and the status of the milking, its vat and the check. */
export function withMilking(
  check: ExtendedMilkCoolingCheck,
  vatNumber: number,
  milking: Milking,
  entered: Partial<ExtendedMilkCoolingMilking>,
): ExtendedMilkCoolingCheck {
  const vats = check.vats.map((vat) =>
    vat.vatNumber === vatNumber ? { ...vat, [milking]: withStatus({ ...vat[milking], ...entered }) } : vat,
  );
  return withVats(begun(check), vats);
}

/** Clears the last readings: with another duration, they are taken at another time. */
export function withDuration(
  check: ExtendedMilkCoolingCheck,
  milkingTime: '<4hr' | '>4hr',
): ExtendedMilkCoolingCheck {
  const emptied = (milking: ExtendedMilkCoolingMilking) =>
    isGiven(milking.lastReadingTemp) ? withStatus({ ...milking, lastReadingTemp: '' }) : milking;
  const vats = check.vats.map((vat) => ({
    ...vat,
    milking1: emptied(vat.milking1),
    milking2: emptied(vat.milking2),
  }));
  return withVats({ ...check, milkingTime }, vats);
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
  return withVats(begun(check), [...check.vats, { ...new ExtendedMilkCoolingVat(check.vats.length + 1) }]);
}

export function withoutLastVat(check: ExtendedMilkCoolingCheck): ExtendedMilkCoolingCheck {
  return withVats(begun(check), check.vats.slice(0, -1));
}

function begun(check: ExtendedMilkCoolingCheck): ExtendedMilkCoolingCheck {
  return { ...check, milkingTime: check.milkingTime || '<4hr' };
}

/** `milkInVat` is false by default: its question appears with the start time. */
function withStatus(milking: ExtendedMilkCoolingMilking): ExtendedMilkCoolingMilking {
  const { startTime, endTime, milkInVat = false, milkInVatTemp, lastCupsOffTemp, lastReadingTemp } = milking;
  const needed = [
    startTime,
    endTime,
    lastCupsOffTemp,
    lastReadingTemp,
    ...(milkInVat ? [milkInVatTemp] : []),
  ];
  return { ...milking, milkInVat, status: statusOf(needed.every(isGiven)) };
}

function isGiven(value: string | number | null | undefined): boolean {
  return typeof value === 'string' ? !!value.trim() : typeof value === 'number' && !Number.isNaN(value);
}
