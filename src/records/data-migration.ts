import { type AnimalTreatment } from './animal-treatment';
import { type AnyRecord } from './feed-object-base';
import { isAnimalTreatment, otherOutcomes } from './herd-treatments/outcomes';
import { type RecordKind } from './record-kind';
import { normalise } from './normalise';

/** What earlier shapes of a record hold that today's don't. */
interface EarlierRecord extends AnyRecord {
  status?: string;
  milkingWithholdingType?: string;
  administeredBy?: string;
}

/**
 * Brings a record that an earlier version of the app or the server has written to today's shape, and makes it whole.
 * Changes the record itself, which lies with the farm, and gives it back.
 */
export function migrateObject<T extends AnyRecord>(record: T, kind: RecordKind, farmId?: number): T {
  normalise(record, kind, farmId);
  kind.migrate?.(record);
  return record;
}

const stages = ['Treating', 'Withholding', 'Completed', 'Cleared'];

export function migrateGenericTreatment(record: EarlierRecord) {
  // The stage of a cow that nobody can tell keeps her out of the vat, as do cleared ones of earlier versions.
  const isKnown = [...stages.slice(0, 3), ...otherOutcomes].includes(record.status!);
  if (!isKnown && isAnimalTreatment(record as AnimalTreatment)) set(record, 'status', 'Withholding');
  if (!record.milkingWithholdingType) set(record, 'milkingWithholdingType', 'Milkings');
  keepUnlessRemoved(record);
}

/** Of a treatment, only what says so was removed. */
export function keepUnlessRemoved(record: AnyRecord) {
  if (typeof record.active !== 'boolean') set(record, 'active', true);
}

export function takeActiveFromStatus(record: EarlierRecord) {
  if (typeof record.active === 'boolean') return;
  set(record, 'active', record.status === 'Active');
  delete record.status;
}

/** Whatever else a record may say, its period counts in days. */
export function migrateDryCowTreatment(record: EarlierRecord) {
  if (stages.includes(record.status!)) keepUnlessRemoved(record);
  else takeActiveFromStatus(record);
  if (record.milkingWithholdingType !== 'Days') set(record, 'milkingWithholdingType', 'Days');
}

export function migrateDrenchTreatment(record: EarlierRecord) {
  keepUnlessRemoved(record);
  if (!record.administeredBy) set(record, 'administeredBy', 'Farm');
}

/** Each load makes the same changes to thousands of records: one line tells of all that are alike. */
const told = new Set<string>();

function set<Field extends keyof EarlierRecord>(
  record: EarlierRecord,
  field: Field,
  value: EarlierRecord[Field],
) {
  const change = `${field} becomes ${value}`;
  if (!told.has(change)) console.log(`Migrating record ${record.id} and others like it: ${change}`);
  told.add(change);
  record[field] = value;
}
