import {
  type ExtendedMilkCoolingCheck,
  type ExtendedMilkCoolingMilking,
  ExtendedMilkCoolingVat,
  type MhcCheckStatus,
} from '@/records/mhc-month-data';

export type Milking = 'milking1' | 'milking2';

const mostVats = 3;

/** What somebody has entered on one milking, and how the milking, its vat and the whole check stand with it. */
export function withMilking(
  check: ExtendedMilkCoolingCheck,
  vatNumber: number,
  milking: Milking,
  entered: Partial<ExtendedMilkCoolingMilking>,
): ExtendedMilkCoolingCheck {
  return withVats(
    check,
    check.vats.map((vat) => {
      if (vat.vatNumber !== vatNumber) return vat;
      const changed = { ...vat, [milking]: withStatus({ ...vat[milking], ...entered }) };
      const isComplete = [changed.milking1, changed.milking2].every(isDone);
      return { ...changed, status: statusOf(isComplete) };
    }),
  );
}

export function canAddVat({ vats }: ExtendedMilkCoolingCheck): boolean {
  return vats.length < mostVats;
}

export function withAnotherVat(check: ExtendedMilkCoolingCheck): ExtendedMilkCoolingCheck {
  return withVats(check, [...check.vats, { ...new ExtendedMilkCoolingVat(check.vats.length + 1) }]);
}

export function withoutLastVat(check: ExtendedMilkCoolingCheck): ExtendedMilkCoolingCheck {
  return withVats(check, check.vats.slice(0, -1));
}

export function isDone({ status }: { status: MhcCheckStatus }): boolean {
  return status === 'COMPLETE';
}

function withVats(check: ExtendedMilkCoolingCheck, vats: ExtendedMilkCoolingVat[]): ExtendedMilkCoolingCheck {
  return { ...check, vats, status: statusOf(vats.every(isDone)), milkingTime: check.milkingTime || '<4hr' };
}

/** Whoever chooses when milking started has seen the question about milk in the vat, whose first answer is no. */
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

function statusOf(isComplete: boolean): MhcCheckStatus {
  return isComplete ? 'COMPLETE' : 'INCOMPLETE';
}
