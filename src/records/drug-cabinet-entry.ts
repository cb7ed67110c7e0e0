import { takeActiveFromStatus } from './data-migration';
import { FarmRecord } from './feed-object-base';
import { asItIs } from './normalise';
import { recordKind } from './record-kind';

/** A drug that a farm uses. A farm may have several entries for one drug. */
export class DrugCabinetEntry extends FarmRecord {
  drug: { name: string };
  /** The category from which it was chosen. */
  category: { name: string; drugs: [] };
  /** Imported entries may have other types. */
  type = 'RVM';

  constructor(farmId: number, drug: string, category: string) {
    super(farmId);
    this.drug = { name: drug };
    this.category = { name: category, drugs: [] };
  }
}

export const drugCabinetKind = recordKind<DrugCabinetEntry>({
  modelName: 'QLApiDrugCabinetEntry',
  channel: 'TORV_DRUG_CABINET',
  methodName: 'upsertDrugCabinetEntry',
  apiProperty: 'drugCabinetEntries',
  fallbacks: { active: asItIs, type: (value) => value || 'RVM', drug: { name: '' }, category: { name: '' } },
  migrate: takeActiveFromStatus,
});
