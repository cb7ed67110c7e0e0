import { type Day } from '@/core/dates/time';

import { FarmRecord } from './feed-object-base';
import { type PaddockInApplication } from './land/lines';
import { applicationMerging } from './merge/merged-applications';
import { recordKind } from './record-kind';
import { day, texts, unlessRemoved } from './normalise';

/** Fertiliser or effluent that was spread on a day. Effluent only has a product, paddocks, a date and notes. */
export class FertiliserApplication extends FarmRecord {
  static readonly repeats = [
    ...(['recordingMethod', 'rateApplied', 'amountApplied', 'amountUnit'] as const),
    'applicationMethod',
  ] as const;

  product: { externalGUID?: string } = {};
  paddocks: PaddockInApplication[] = [];

  // The form that records the application fills these in.
  declare appliedDate: Day;
  /** "Rate" or "Amount". Default "Rate". */
  declare recordingMethod?: string | null;
  /** Per hectare, in the product's `rateUnit`. */
  declare rateApplied?: number | null;
  /** For all paddocks together, in `amountUnit` or in litres. */
  declare amountApplied?: number | null;
  /** "kg" or "t"; only for solid products. */
  declare amountUnit?: string | null;
  /** "Fert Truck", "Spreader" or "Aerial" */
  declare applicationMethod?: string | null;
  declare notes?: string;
}

export const fertiliserKind = recordKind<FertiliserApplication>({
  modelName: 'QLApiFertiliserApplication',
  channel: 'TORV_FERTILISER_APPLICATIONS',
  methodName: 'upsertFertiliserApplication',
  methodNameBatch: 'upsertFertiliserApplications',
  apiProperty: 'fertiliserApplications',
  fallbacks: { product: {}, paddocks: [{ active: unlessRemoved }], appliedDate: day, ...texts('notes') },
  mergeRules: applicationMerging,
  dependents: [[['product'], ['recordingMethod', 'applicationMethod']]],
});
