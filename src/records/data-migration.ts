import { type AnimalTreatment } from './animal-treatment';
import { type AnyRecord } from './feed-object-base';
import { isAnimalTreatment, otherOutcomes } from './herd-treatments/outcomes';
import { type RecordKind } from './record-kind';
import { normalise } from './normalise';

/** Fields that records of earlier versions have. */
interface EarlierRecord extends AnyRecord {
  status?: string;
  milkingWithholdingPeriod?: number;
  milkingWithholdingType?: string;
  milkingFrequency?: string;
  administeredBy?: string;
}

/**
 * Fills in what the record lacks, and converts what an earlier version of the app or the server has written. Changes
 * the record itself and returns it.
 */
export function migrateObject<T extends AnyRecord>(record: T, kind: RecordKind, farmId?: number): T {
  normalise(record, kind, farmId);
  kind.migrate?.(record);
  return record;
}

const statuses = ['Treating', 'Withholding', 'Completed', 'Cleared'];

export function migrateGenericTreatment(record: EarlierRecord) {
  // "Cleared" is what cows had in earlier versions.
  const known = [...statuses.slice(0, 3), ...otherOutcomes];
  if (isAnimalTreatment(record as AnimalTreatment)) withholdUnlessKnown(record, known);
  takeLongestUnit(record);
  keepUnlessRemoved(record);
}

/** Unknown statuses count as "Withholding", so that no milk is used too early. */
function withholdUnlessKnown(record: EarlierRecord, known: readonly string[] = statuses) {
  if (!known.includes(record.status!)) set(record, 'status', 'Withholding');
}

/** A period without a unit may be in milkings of a herd that is milked once a day. None is longer. */
function takeLongestUnit(record: EarlierRecord) {
  if (record.milkingWithholdingType) return;
  set(record, 'milkingWithholdingType', 'Milkings');
  if (record.milkingWithholdingPeriod) set(record, 'milkingFrequency', 'Once Daily');
}

/** Treatments without `active` count as active. */
function keepUnlessRemoved(record: AnyRecord) {
  if (typeof record.active !== 'boolean') set(record, 'active', true);
}

export function takeActiveFromStatus(record: EarlierRecord) {
  if (typeof record.active === 'boolean') return;
  set(record, 'active', record.status === 'Active');
  delete record.status;
}

/** Always "Days", whatever the record has. */
export function migrateDryCowTreatment(record: EarlierRecord) {
  if (typeof record.active === 'boolean') withholdUnlessKnown(record);
  else if (statuses.includes(record.status!)) keepUnlessRemoved(record);
  else takeActiveFromStatus(record);
  if (record.milkingWithholdingType !== 'Days') set(record, 'milkingWithholdingType', 'Days');
}

export function migrateDrenchTreatment(record: EarlierRecord) {
  withholdUnlessKnown(record);
  takeLongestUnit(record);
  if (!record.administeredBy) set(record, 'administeredBy', 'Farm');
}

/** Changes that are logged already. Each load makes the same ones to thousands of records. */
const logged = new Set<string>();

function set<Field extends keyof EarlierRecord>(
  record: EarlierRecord,
  field: Field,
  value: EarlierRecord[Field],
) {
  const change = `${field} becomes ${value}`;
  if (!logged.has(change)) console.log(`Migrating record ${record.id} and others like it: ${change}`);
  logged.add(change);
  record[field] = value;
}
