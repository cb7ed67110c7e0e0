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
  status?: MhcMonthData['status'];
}

const submitted: Month = { status: 'SUBMITTED_VIA_APP' };

/** From this month back. In some months a farm has recorded nothing. */
const months: Record<number, (Month | undefined)[]> = {
  10234: [
    { done: 9, failed: ['CLAWS'] },
    submitted,
    { ...submitted, failed: ['LINERS', 'MILKING_AREA'] },
    { done: 3, status: 'FARM_DRIED_OFF' },
    { done: 0, status: 'FARM_DRIED_OFF' },
    { done: 18 },
    { status: 'SUBMITTED_VIA_DIARY' },
    undefined,
    ...Array.from({ length: 8 }, () => submitted),
  ],
  20518: [undefined, { done: 15 }, submitted],
};

export function hygieneChecks({ month, day }: Calendar): SubjectSample {
  const records = Object.entries(months).flatMap(([farm, latest]) =>
    latest.flatMap((one, ago) => {
      if (!one) return [];
      const start = month(-ago);
      const stamps = {
        lastUpdatedUser: personOn(Number(farm)).id,
        lastUpdatedDate: Math.min(addDays(start, 24), day(0)),
      };
      return {
        mhcRecordPK: { date: start, farmID: Number(farm) },
        content: { checks: checksOf(start, one, stamps) },
        version: 1,
        status: one.status,
        submittedUser: stamps.lastUpdatedUser,
        lastUpdatedDate: stamps.lastUpdatedDate,
      };
    }),
  );
  return { records: { TORV_MHC_DATA: records } };
}

type Checks = [tag: string, findings: ServerRecord, types: MhcCheckType[]];

const notes = { comments: '', reason: '', actions: '' };
const washed = { washStartTemp: '84', washEndTemp: '57', recycleWashTime: '6' };
const cooled = {
  milkIntoVatTemp: '18',
  lastCupsOffTemp: '9.5',
  afterMilkingTemp: '4',
  after2HoursMilkingTemp: '5.5',
};

const plantChecks: MhcCheckType[] = [
  ...(['LINERS', 'CLAWS', 'PULSATOR_AIRLINE', 'MILKLINE', 'RECEIVER_AIRLINE', 'SANITARY_TRAP'] as const),
  ...(['MILK_RECEIVER', 'FILTER', 'PLATE_COOLER', 'TEST_BUCKET', 'INTERIOR_AGITATOR'] as const),
  ...(['NOT_RETURN_VALVE', 'MILK_INLET_OUTLET_TAPS'] as const),
];
const cleanlinessChecks: MhcCheckType[] = [
  ...(['YARDS_AND_RACES', 'GENERAL_STORAGE_AREAS', 'MILKING_AREA', 'CONCRETE_UNDER_VAT'] as const),
  'SURROUNDS_TANKER_LOOP',
];

const everyMonth: Checks[] = [
  ['.PlantCheck', notes, plantChecks],
  ['.WashCheck', washed, ['VAT_WASH', 'PLANT_WASH']],
  ['.MilkCoolingCheck', cooled, ['MILK_COOLING']],
  ['.PlantCheck', notes, cleanlinessChecks],
];

/** Drugs are checked each quarter, milk cooling more closely in February and October. */
function checksOf(start: Day, { done = Infinity, failed = [] }: Month, stamps: ServerRecord): ServerRecord[] {
  const { month } = onTheWall(start);
  const closely = { milkingTime: '<4hr', vats: vatsFrom(start) };
  const checks = [...everyMonth];
  if (month % 3 === 2) checks.push(['.PlantCheck', notes, ['DRUG_EXPIRY']]);
  if (month === 1 || month === 9)
    checks.push(['.ExtendedMilkCoolingCheck', closely, ['EXTENDED_MILK_COOLING']]);
  return checks
    .flatMap(([tag, findings, types]) => types.map((type) => ({ '@c': tag, type, findings })))
    .map(({ findings, ...check }, place) => {
      if (place >= done) return { ...check, ...nothingIn(findings), status: 'INCOMPLETE' };
      if (!failed.includes(check.type)) return { ...check, ...findings, status: 'COMPLETE', ...stamps };
      const reason = 'Worn, and replaced';
      return { ...check, ...findings, reason, status: 'COMPLETE_WITH_ISSUES', ...stamps };
    });
}

const incomplete = { status: 'INCOMPLETE' };

function nothingIn(findings: ServerRecord): ServerRecord {
  const vats = [{ vatNumber: 1, milking1: incomplete, milking2: incomplete, ...incomplete }];
  const texts = Object.keys(findings).map((field) => [field, '']);
  return { ...Object.fromEntries(texts), ...('vats' in findings && { vats }) };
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
  return [1, 2].map((vatNumber) => ({
    vatNumber,
    milking1: milkingAt(addDays(start, vatNumber) + 5 * hour, false),
    milking2: milkingAt(addDays(start, vatNumber) + 15 * hour, true),
    status: 'COMPLETE',
  }));
}
