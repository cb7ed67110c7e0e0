import { type Day, type Moment } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';

import { type AnyRecord } from './feed-object-base';
import { monthMerging } from './merge/merged-months';
import { ownFarmId } from './normalise';
import { recordKind } from './record-kind';

/** A farm's milking hygiene checks of one month. */
export interface MhcMonthData extends AnyRecord {
  /** The first day of the month, and the farm's number. */
  mhcRecordPK: { date: Day; farmID: number };
  /** At most one check of a type. */
  content: { checks: MhcCheck[] };
  version: number;
  status?: 'SUBMITTED_VIA_APP' | 'SUBMITTED_VIA_DIARY' | 'FARM_DRIED_OFF';
  /** Set by the server. */
  submittedUser?: number;
}

/** A month as lists show it. Locked months don't say who changed them last, or when. */
export interface MhcSeasonMonth extends Pick<AnyRecord, 'lastUpdatedDate' | 'lastUpdatedUser'> {
  /** "locked" if the month is before the user's access to the farm began. */
  displayState: 'display' | 'locked';
  /** "January" */
  name: string;
  timestamp: Day;
  checksCompleted: number;
  totalChecks: number;
  /** All checks, also those without entries. */
  monthData: MhcMonthData;
}

export type MhcCheck = PlantCheck | WashCheck | MilkCoolingCheck | ExtendedMilkCoolingCheck;
export type MhcCheckType = MhcCheck['type'];
export type MhcCheckStatus = 'INCOMPLETE' | 'COMPLETE' | 'COMPLETE_WITH_ISSUES';

interface Check {
  status: MhcCheckStatus;
  lastUpdatedUser?: number;
  lastUpdatedDate?: Moment;
}

export interface PlantCheck extends Check {
  /** The server's type of the check. */
  '@c': '.PlantCheck';
  type:
    | ('LINERS' | 'CLAWS' | 'PULSATOR_AIRLINE' | 'MILKLINE' | 'RECEIVER_AIRLINE' | 'SANITARY_TRAP')
    | ('MILK_RECEIVER' | 'FILTER' | 'PLATE_COOLER' | 'TEST_BUCKET' | 'INTERIOR_AGITATOR')
    | ('NOT_RETURN_VALVE' | 'MILK_INLET_OUTLET_TAPS')
    | ('YARDS_AND_RACES' | 'GENERAL_STORAGE_AREAS' | 'MILKING_AREA' | 'CONCRETE_UNDER_VAT')
    | ('SURROUNDS_TANKER_LOOP' | 'DRUG_EXPIRY');
  /** Only if the check passed. */
  comments: string;
  /** The fault and what was done about it, if the check failed. */
  reason: string;
  actions: string;
}

/** Readings are stored as they were typed. */
export interface WashCheck extends Check {
  '@c': '.WashCheck';
  type: 'VAT_WASH' | 'PLANT_WASH';
  washStartTemp: string;
  washEndTemp: string;
  recycleWashTime: string;
}

export interface MilkCoolingCheck extends Check {
  '@c': '.MilkCoolingCheck';
  type: 'MILK_COOLING';
  milkIntoVatTemp: string;
  lastCupsOffTemp: string;
  /** After three hours. */
  afterMilkingTemp: string;
  after2HoursMilkingTemp: string;
}

/** Replaces the milk cooling check in some months. */
export interface ExtendedMilkCoolingCheck extends Check {
  '@c': '.ExtendedMilkCoolingCheck';
  type: 'EXTENDED_MILK_COOLING';
  /** How long milking takes. `''` until it is chosen. */
  milkingTime: '' | '<4hr' | '>4hr';
  /** One to three, numbered from 1 without gaps. */
  vats: ExtendedMilkCoolingVat[];
}

/** Two milkings in a row into the same vat. */
export class ExtendedMilkCoolingVat {
  vatNumber: number;
  milking1: ExtendedMilkCoolingMilking = { status: 'INCOMPLETE' };
  milking2: ExtendedMilkCoolingMilking = { status: 'INCOMPLETE' };
  status: MhcCheckStatus = 'INCOMPLETE';

  constructor(vatNumber: number) {
    this.vatNumber = vatNumber;
  }
}

export interface ExtendedMilkCoolingMilking {
  status: MhcCheckStatus;
  startTime?: Moment;
  milkInVat?: boolean;
  /** Only asked if there is milk in the vat. */
  milkInVatTemp?: Temperature | null;
  lastCupsOffTemp?: Temperature;
  endTime?: Moment;
  /** Two hours after the end of milking; if milking takes longer than four hours, six hours after its start. */
  lastReadingTemp?: Temperature;
}

/** As it was typed. The server may send a number. */
type Temperature = string | number;

/**
 * Numbers the vats without gaps, as only the last one can be removed and the next gets the number after it. Versions that
 * are merged agree on which is which.
 */
function inOrder(check: MhcCheck): MhcCheck {
  const extended = check as ExtendedMilkCoolingCheck;
  if (!Array.isArray(extended.vats)) return check;
  const sorted = sortedBy(extended.vats.filter(Boolean), ({ vatNumber }) => [vatNumber]);
  const vats = sorted.map((vat, index) => {
    const { vatNumber, milking1, milking2 } = new ExtendedMilkCoolingVat(index + 1);
    return { ...vat, vatNumber, milking1: vat.milking1 ?? milking1, milking2: vat.milking2 ?? milking2 };
  });
  return { ...extended, vats: vats.length ? vats : [new ExtendedMilkCoolingVat(1)] };
}

export const mhcMonthKind = recordKind<MhcMonthData>({
  modelName: 'QLApiMhcRecord',
  channel: 'TORV_MHC_DATA',
  storedAs: 'TORV_MHC_DATA:farmDetails',
  methodName: 'persistMhcRecord',
  apiProperty: 'mhcData',
  manageLastUpdated: false,
  getFarmId: ({ mhcRecordPK }) => Number(mhcRecordPK.farmID),
  getExternalObjectId: ({ mhcRecordPK }) => String(mhcRecordPK?.date),
  fallbacks: {
    mhcRecordPK: {
      date: (date, { storedUnder }) => (typeof date === 'number' ? date : Number(storedUnder)),
      farmID: ownFarmId,
    },
    content: { checks: [] },
  },
  migrate(month: MhcMonthData) {
    month.content.checks = month.content.checks.map(inOrder);
  },
  mergeRules: monthMerging,
});
