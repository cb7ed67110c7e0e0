import { FarmRecord } from './feed-object-base';
import { recordKind } from './record-kind';

/** A block of the farm's land. Records name it by its identity, so that it can get another name. */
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

/** In percent: what is covered of a paddock of which nobody has said it. */
export const usualCoverage = 95;

export const paddockKind = recordKind<Paddock>({
  modelName: 'QLApiPaddock',
  channel: 'TORV_PADDOCKS',
  methodName: 'upsertPaddock',
  methodNameBatch: 'upsertPaddocks',
  apiProperty: 'paddocks',
  fallbacks: { name: '' },
});
