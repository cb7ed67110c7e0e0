import {
  type ExtendedMilkCoolingCheck,
  type ExtendedMilkCoolingMilking,
  type MhcCheck,
  type MhcCheckStatus,
} from './mhc-month-data';

const ofWash = ['washStartTemp', 'washEndTemp', 'recycleWashTime'];
/** The readings that complete a check. */
const readings: Partial<Record<string, readonly string[]>> = {
  VAT_WASH: ofWash,
  PLANT_WASH: ofWash,
  MILK_COOLING: ['milkIntoVatTemp', 'lastCupsOffTemp', 'after2HoursMilkingTemp', 'afterMilkingTemp'],
};

/** Whether a check consists of readings. The others are a verdict with its notes. */
export function hasReadings({ type }: MhcCheck): boolean {
  return type in readings || type === 'EXTENDED_MILK_COOLING';
}

/** Also with issues. For the parts of a check, too, which may lack a status. */
export function isDone({ status }: { status?: MhcCheckStatus }): boolean {
  return !!status && status !== 'INCOMPLETE';
}

/** Sets what follows from the readings of a check: what is asked for, and whether it is complete, with each of its parts. */
export function withStatus<Check extends MhcCheck>(check: Check): Check {
  if ('vats' in check) {
    const vats = check.vats.map((vat) => {
      const [milking1, milking2] = [vat.milking1, vat.milking2].map(milkingWithStatus);
      return { ...vat, milking1, milking2, status: statusOf([milking1, milking2].every(isDone)) };
    });
    return { ...check, milkingTime: check.milkingTime || '<4hr', vats, status: statusOf(vats.every(isDone)) };
  }
  const values = check as unknown as Record<string, string>;
  const isComplete = readings[check.type]?.every((field) => Number.isFinite(parseFloat(values[field])));
  return isComplete === undefined ? check : { ...check, status: statusOf(isComplete) };
}

/** Replaces the last readings: with another duration of milking, they are taken at another time. Without `from`, there are none. */
export function withLastReadings(
  check: ExtendedMilkCoolingCheck,
  from?: ExtendedMilkCoolingCheck,
): ExtendedMilkCoolingCheck {
  const vats = check.vats.map((vat) => {
    const known = from?.vats.find(({ vatNumber }) => vatNumber === vat.vatNumber);
    const [milking1, milking2] = (['milking1', 'milking2'] as const).map((name) => {
      const lastReadingTemp =
        known?.[name].lastReadingTemp ?? (vat[name].lastReadingTemp == null ? undefined : '');
      return { ...vat[name], lastReadingTemp };
    });
    return { ...vat, milking1, milking2 };
  });
  return { ...check, vats };
}

/** Milk is in the vat if its temperature was taken. Nothing of this is asked before the start is known. */
function milkingWithStatus(milking: ExtendedMilkCoolingMilking): ExtendedMilkCoolingMilking {
  const { startTime, endTime, milkInVatTemp, lastCupsOffTemp, lastReadingTemp } = milking;
  if (!isGiven(startTime)) return { ...milking, status: 'INCOMPLETE' };
  const milkInVat = !!milking.milkInVat || isGiven(milkInVatTemp);
  const needed = [endTime, lastCupsOffTemp, lastReadingTemp, ...(milkInVat ? [milkInVatTemp] : [])];
  return { ...milking, milkInVat, status: statusOf(needed.every(isGiven)) };
}

function statusOf(isComplete: boolean): MhcCheckStatus {
  return isComplete ? 'COMPLETE' : 'INCOMPLETE';
}

function isGiven(value: string | number | null | undefined): boolean {
  return typeof value === 'string' ? !!value.trim() : typeof value === 'number' && !Number.isNaN(value);
}
