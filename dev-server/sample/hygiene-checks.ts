/*
 * Writes monthly hygiene checks for farms, one record for each month that has something to tell. A
 * short list per farm says how many checks were done, which ones failed and what status the month
 * has; the checks themselves are copied from the app's own configuration and filled in. Dry months
 * replace what the list says, except in the current month. The function for a single farm is
 * exported and takes any such list, newest month first.
 */
import checksConfig from '../../src/assets/data/mhc-checks.config.json' with { type: 'json' };
import { addDays, type Day, onTheWall } from '../../src/core/dates/time.ts';
import type { MhcCheckType, MhcMonthData } from '../../src/records/mhc-month-data.ts';
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import type { SubjectSample } from './sample.ts';
import { personOn } from './users.ts';

interface Month {
  /** How many checks were done, from the first on: all of them where nothing is said. */
  done?: number;
  /** Those that found something to mend. */
  failed?: MhcCheckType[];
  /**
   * Left out, the record's status is undefined.
   */
  status?: MhcMonthData['status'];
}

export const submitted: Month = { status: 'SUBMITTED_VIA_APP' };

/** From this month back. In some months a farm has recorded nothing. */
const months: Record<number, (Month | undefined)[]> = {
  10234: [
    { done: 9, failed: ['CLAWS'] },
    submitted,
    { ...submitted, failed: ['LINERS', 'MILKING_AREA'] },
    { done: 18 },
    { status: 'SUBMITTED_VIA_DIARY' },
    undefined,
    ...Array.from({ length: 10 }, () => submitted),
  ],
  20518: [undefined, { done: 15 }, submitted],
};

/** In June and July the herd is dry. */
const dryMonths: Record<number, Month> = {
  5: { done: 3, status: 'FARM_DRIED_OFF' },
  6: { done: 0, status: 'FARM_DRIED_OFF' },
};

export function hygieneChecks(calendar: Calendar): SubjectSample {
  const records = Object.entries(months).flatMap(([farm, latest]) =>
    checkedIn(calendar, Number(farm), latest),
  );
  return { records: { TORV_MHC_DATA: records } };
}

/**
 * The place in the list is the number of months ago, so a gap has to be held open with undefined,
 * or all older entries move up a month.
 */
export function checkedIn({ month, day }: Calendar, farm: number, latest: (Month | undefined)[]) {
  return latest.flatMap((recorded, ago) => {
    const start = month(-ago);
    // For the current month ago is 0, which is falsy, so the farm's own entry is used even in
    // June. For earlier months the dry entry wins, also where the farm's entry is undefined.
    // Months count from 0 here: 5 is June.
    const one = (ago && dryMonths[onTheWall(start).month]) || recorded;
    if (!one) return [];
    // Checks are stamped 24 days after the month's start, or today if that day is still to come.
    const stamps = {
      lastUpdatedUser: personOn(farm).id,
      lastUpdatedDate: Math.min(addDays(start, 24), day(0)),
    };
    return {
      mhcRecordPK: { date: start, farmID: farm },
      content: { checks: checksOf(start, one, stamps) },
      version: 1,
      status: one.status,
      submittedUser: stamps.lastUpdatedUser,
      lastUpdatedDate: stamps.lastUpdatedDate,
    };
  });
}

const washed = { washStartTemp: '84', washEndTemp: '57', recycleWashTime: '6' };
const cooled = {
  milkIntoVatTemp: '18',
  lastCupsOffTemp: '9.5',
  afterMilkingTemp: '4',
  after2HoursMilkingTemp: '5.5',
};

/** Drugs are checked each quarter, milk cooling more closely in February and October. */
function checksOf(start: Day, { done = Infinity, failed = [] }: Month, stamps: ServerRecord): ServerRecord[] {
  const { month } = onTheWall(start);
  const { initialMonthData, drugExpiryMonthData, extendedMilkCoolingMonthData } = checksConfig;
  // Copied into a new array, because the pushes below would otherwise add to the imported
  // configuration and pile up month after month.
  const checks: ServerRecord[] = [...initialMonthData.content.checks];
  // Remainder 2 picks March, June, September and December. The additional checks go at the end, so
  // a small number of done checks leaves them untouched.
  if (month % 3 === 2) checks.push(drugExpiryMonthData);
  if (month === 1 || month === 9) checks.push(extendedMilkCoolingMonthData);
  const findings: Record<string, ServerRecord> = {
    '.WashCheck': washed,
    '.MilkCoolingCheck': cooled,
    '.ExtendedMilkCoolingCheck': { milkingTime: '<4hr', vats: vatsFrom(start) },
  };
  return checks.map((check, place) => {
    // With 9 done, places 0 to 8 are filled in and the rest stay as configured. A failed type
    // further back than that has no effect.
    if (place >= done) return check;
    // Readings are added only to a check that passed; a failed one gets a reason instead.
    const found = failed.includes(check.type as MhcCheckType)
      ? { status: 'COMPLETE_WITH_ISSUES', reason: 'Worn, and replaced' }
      : { status: 'COMPLETE', ...findings[check['@c'] as string] };
    return { ...check, ...found, ...stamps };
  });
}

/** Two vats, each with the milkings of one day. */
function vatsFrom(start: Day): ServerRecord[] {
  const hour = 3_600_000;
  const milkingAt = (time: number, milkInVat: boolean) => ({
    status: 'COMPLETE',
    startTime: time,
    milkInVat,
    milkInVatTemp: milkInVat ? '4' : null,
    lastCupsOffTemp: '9.5',
    endTime: time + 2.5 * hour,
    lastReadingTemp: '5',
  });
  // Vat 1 is milked a day after the month's start and vat 2 a day later, from hour 5 to 7.5 and
  // from hour 15 to 17.5. Only the second milking meets milk already in the vat.
  return [1, 2].map((vatNumber) => ({
    vatNumber,
    milking1: milkingAt(addDays(start, vatNumber) + 5 * hour, false),
    milking2: milkingAt(addDays(start, vatNumber) + 15 * hour, true),
    status: 'COMPLETE',
  }));
}
