import { type HalfDay, type Moment } from '@/core/dates/time';

import { FarmRecord, type FarmReference, type AnyRecord } from './feed-object-base';
import { type PaddockInApplication, type ProductInAgrichemicalApplication } from './land/lines';
import { applicationMerging } from './merge/merged-applications';
import { recordKind } from './record-kind';
import { texts, savedHalfDay, unlessRemoved } from './normalise';

/** A weed, or another reason for spraying. */
export interface Plant {
  name: string;
}

/** A spray, as it is recorded today. */
export class AgrichemicalApplicationV2 extends FarmRecord {
  static readonly repeats = [
    ...(['plant', 'otherPlantDetail', 'locationType', 'location'] as const),
    ...(['appliedBy', 'applicationMethod', 'rateApplied', 'withholdingPeriod'] as const),
  ] as const;

  schemaVersion = 2;
  paddocks: PaddockInApplication[] = [];
  products: ProductInAgrichemicalApplication[] = [];

  // The form that records the spray fills these in.
  declare plant: Plant;
  /** Which weed it was, if `plant` is "Other". */
  declare otherPlantDetail?: string | null;
  declare appliedDate: HalfDay;
  declare appliedBy?: string | null;
  /** "Boom", "Tractor", "Wand" or "Aerial" */
  declare applicationMethod: string;
  /** "Paddock", or "Location" for a place that only has a name. */
  declare locationType: string;
  declare location?: string | null;
  /** In litres per hectare. */
  declare rateApplied: number;
  /** In days without stock. */
  declare withholdingPeriod: number;
  declare windSpeed?: string | null;
  declare windDirection?: string | null;
  declare notes?: string | null;
}

/** A spray that was recorded by an earlier version of the app. It can still be marked as grazed, or removed. */
export interface AgrichemicalApplication extends AnyRecord {
  externalGUID: string;
  active: boolean;
  farm: FarmReference;
  schemaVersion?: number;
  /** The names of paddocks, or of a place. */
  location?: string;
  plant?: Plant;
  otherPlantDetail?: string | null;
  product?: { name: string };
  otherProductDetail?: string | null;
  /** Free text. */
  rate?: string;
  applicationMethod?: string;
  withholdingPeriod?: number;
  appliedBy?: string;
  appliedDate: Moment;
  grazedDate?: Moment | null;
}

export function isSprayV2(
  spray: AgrichemicalApplication | AgrichemicalApplicationV2,
): spray is AgrichemicalApplicationV2 {
  return spray.schemaVersion === 2;
}

/** Both as the form stores them: "5 - 10 km/hour", "North West". */
export interface WindDetails {
  speed: string | null;
  direction: string | null;
}

export const sprayKind = recordKind<AgrichemicalApplicationV2>({
  modelName: 'QLApiAgrichemicalApplicationV2',
  channel: 'TORV_AGRICHEMICAL_APPLICATIONS_V2',
  methodName: 'upsertAgrichemicalApplicationV2',
  apiProperty: 'agrichemicalApplicationsV2',
  fallbacks: {
    schemaVersion: (value) => value ?? 2,
    plant: { name: '' },
    appliedDate: savedHalfDay,
    paddocks: [{ active: unlessRemoved }],
    products: [{ active: unlessRemoved }],
    ...texts('otherPlantDetail', 'location', 'notes'),
  },
  mergeRules: applicationMerging,
});

export const earlierSprayKind = recordKind<AgrichemicalApplication>({
  modelName: 'QLApiAgrichemicalApplication',
  channel: 'TORV_AGRICHEMICAL_APPLICATIONS',
  methodName: 'upsertAgrichemicalApplication',
  apiProperty: null,
  localProperty: 'applications',
  fallbacks: { appliedDate: savedHalfDay },
  mergeRules: { withholdingFields: ['withholdingPeriod'] },
});
