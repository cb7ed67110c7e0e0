import { FarmRecord } from './feed-object-base';
import { recordKind } from './record-kind';

/** A part of the farm's land. Records refer to it by `externalGUID`, so it can be renamed. */
export class Paddock extends FarmRecord {
  id: number | null = null;
  mayBeReferenced = true;

  // The form that records the paddock fills these in.
  declare name: string;
  /** In hectares. */
  declare blockArea?: number | null;
  /** How much of it fertiliser or effluent usually covers, in percent. */
  declare paddockCovered: number | null;
  /** "Dairy Farm Effective Area" or "Support Land" */
  declare farmAreaType: string;
}

/** In percent; for paddocks without an entry. */
export const usualCoverage = 95;

export const paddockKind = recordKind<Paddock>({
  modelName: 'QLApiPaddock',
  channel: 'TORV_PADDOCKS',
  methodName: 'upsertPaddock',
  methodNameBatch: 'upsertPaddocks',
  apiProperty: 'paddocks',
  fallbacks: { name: '' },
});
