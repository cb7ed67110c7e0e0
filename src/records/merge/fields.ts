import { pick } from '@/core/lists/pick';

import { type AnyRecord } from '@/records/feed-object-base';

/**
 * Where an answer stands on a record: the name of its field, or the fields and entries of lists that lead to it. What
 * stands deeper in the record than an entry is an answer of its own.
 */
export type FieldPath = readonly string[];
type Part = Record<string, unknown>;

/**
 * What is asked together is answered together, on a form and where two people have changed one record. Each answer bears
 * the name of its first field.
 */
const fieldGroups = [
  [
    'status',
    'lastTreatmentDate',
    'returnedToVATDate',
    'clearedDate',
    'otherOutcomeDate',
    'otherOutcomeDetail',
  ],
  ['outcome', 'outcomeDate', 'outcomeDetail', 'separationDate'],
  ['milkingWithholdingPeriod', 'milkingWithholdingType', 'milkingFrequency', 'extendWhpBy24Hrs'],
  ['numberOfDoses', 'treatmentInterval'],
  ['drug', 'otherDrugDetail', 'amountPerDose', 'treatmentAmountType'],
  ['disease', 'otherDiseaseDetail'],
  ['teatSealant', 'otherTeatSealantDetail'],
  ['reasonForUse', 'otherReasonForUse'],
  ['plant', 'otherPlantDetail'],
  ['locationType', 'location'],
  ['feedLocation', 'paddock'],
  ['animalCode', 'birthId'],
  ['windSpeed', 'windDirection'],
  ['product', 'recordingMethod', 'rateApplied', 'amountApplied', 'amountUnit'],
  ['sourceStatus', 'completionDate', 'completedBy'],
];
const groups = new Map(fieldGroups.flatMap((fields) => fields.map((field) => [field, fields])));
export const groupOf = (field: string): readonly string[] => groups.get(field) ?? [field];

/** By these a record or an entry is known, or they are noted without a person's doing. */
const bookkeeping = new Set([
  ...[
    'externalGUID',
    'id',
    'mhcRecordPK',
    '@c',
    'type',
    'vatNumber',
    'localId',
    'localFarmId',
    'storedUnder',
  ],
  ...['lastChanged', 'lastUpdatedUser', 'lastUpdatedDate', 'submittedUser', 'updatedLocally'],
  ...['formerVersions', 'entered'],
]);
const emptyValues: unknown[] = [null, '', 'INCOMPLETE'];

/** Records that lie in storage as they came may have nulls in their lists. */
export function dropNulls(part: object): void {
  for (const [field, value] of Object.entries(part)) {
    if (!isObject(value)) continue;
    if (Array.isArray(value) && value.includes(null)) {
      (part as Part)[field] = value.filter((entry) => entry !== null);
    }
    dropNulls((part as Part)[field] as object);
  }
}

/** Where there are answers on one of these versions. */
export function fieldPathsOf(...versions: AnyRecord[]): FieldPath[] {
  const paths = versions.flatMap((version) => [...pathsIn(version as Part)]);
  return [...new Map(paths.map((path) => [String(path), path])).values()];
}

function* pathsIn(part: Part, above: FieldPath = []): Generator<FieldPath> {
  for (const [field, value] of Object.entries(part)) {
    if (bookkeeping.has(field)) continue;
    const path = [...above, field];
    if (Array.isArray(value)) yield* value.flatMap((entry) => [...pathsFrom(entry, [...path, keyOf(entry)])]);
    else if (isObject(value) && above.length) yield* pathsFrom(value, path);
    else if (isObject(value) && Object.values(value).some(Array.isArray)) yield* pathsIn(value, path);
    else if (!above.length) yield groupOf(field).slice(0, 1);
  }
}

function* pathsFrom(entry: unknown, path: FieldPath): Generator<FieldPath> {
  yield path;
  if (isObject(entry)) yield* pathsIn(entry, path);
}

export function valueAt(record: AnyRecord, path: FieldPath): string {
  const part =
    path.length > 1 ? path.reduce(childOf, record as unknown) : pick(record as Part, groupOf(path[0]));
  return comparable(isObject(part) && path.length > 1 ? ownOf(part) : part);
}

/** The same text for the same answer, whatever was noted beside it; none where nobody has answered. */
export function comparable(answer: unknown): string {
  const text = JSON.stringify(answer, (field, value) => {
    if ((bookkeeping.has(field) && field !== 'externalGUID') || emptyValues.includes(value)) return undefined;
    if (!isObject(value) || Array.isArray(value)) return value;
    // What can be taken back has an identity of its own; any other names what was chosen.
    const { externalGUID, ...parts } = value;
    return Object.fromEntries(Object.entries('active' in value ? parts : { ...parts, externalGUID }).sort());
  });
  return !text || text === '{}' ? '' : text;
}

/**
 * Entries of a version that stay on every other one: what has an identity is never deleted, only taken back, and of two
 * that bear a date instead, the later holds.
 */
export function entriesToKeep(record: AnyRecord, version: AnyRecord): FieldPath[] {
  return [...entriesIn(version as Part)].filter((path) => {
    const [there, here] = [record, version].map((one) => path.reduce(childOf, one as unknown) as AnyRecord);
    if (here.externalGUID) return !there;
    return secondOf(here) > secondOf(there);
  });
}

/** The server may cut off the milliseconds. */
function secondOf(entry?: AnyRecord): number {
  return Math.floor((entry?.lastUpdatedDate ?? 0) / 1000);
}

/** The lists stand on the record itself, or in a part of it. */
function* entriesIn(part: Part, above: FieldPath = []): Generator<FieldPath> {
  for (const [field, value] of Object.entries(part)) {
    const path = [...above, field];
    if (Array.isArray(value)) yield* value.filter(isObject).map((entry) => [...path, keyOf(entry)]);
    else if (isObject(value) && !above.length) yield* entriesIn(value, path);
  }
}

/** Of such an entry, the latest answer is known by its date. */
export function isDated(record: AnyRecord, path: FieldPath): boolean {
  const entry = path.length > 1 && (path.reduce(childOf, record as unknown) as AnyRecord | undefined);
  return !!entry && !entry.externalGUID && !!entry.lastUpdatedDate;
}

/** Puts an answer of one version on another, with all beneath it where that has nothing there. */
export function copyValue(record: AnyRecord, path: FieldPath, version: AnyRecord): void {
  let [there, here]: unknown[] = [record, version];
  if (path.length === 1) return copyFields(there as Part, here as Part, groupOf(path[0]));
  for (const step of path) {
    const [own, other] = [childOf(there, step), childOf(here, step)];
    // Whatever stands in the place of a list, or of the part that holds it, is none.
    const isNone = isObject(other) && (!isObject(own) || Array.isArray(own) !== Array.isArray(other));
    if (isNone || own === undefined || other === undefined) return putChild(there as Part, step, other);
    [there, here] = [own, other];
  }
  copyFields(there as Part, here as Part, Object.keys({ ...ownOf(there), ...ownOf(here) }));
}

/**
 * Puts together what two versions have changed of an entry that stood as `before`. Of a field that both have changed, the
 * later version's stands.
 */
export function joinEntry(
  record: AnyRecord,
  path: FieldPath,
  before: string,
  [earlier, later]: readonly AnyRecord[],
): void {
  const entries = [record, earlier, later].map((version) => path.reduce(childOf, version as unknown));
  if (!entries.every(isObject)) return;
  const [entry, one, other] = entries;
  const base = (before ? JSON.parse(before) : {}) as Part;
  for (const field of Object.keys({ ...ownOf(one), ...ownOf(other) })) {
    const isLaters = bookkeeping.has(field) || comparable(other[field]) !== comparable(base[field]);
    entry[field] = (isLaters ? other : one)[field];
  }
}

/** What is noted of an entry goes along with it, but for what the server has noted. */
function copyFields(there: Part, here: Part, fields: readonly string[]) {
  for (const field of fields) if (field in here || !bookkeeping.has(field)) there[field] = here[field];
}

function putChild(part: Part | unknown[], step: string, value: unknown) {
  if (!Array.isArray(part)) part[step] = structuredClone(value);
  else if (value !== undefined) part.push(structuredClone(value));
  else part.splice(part.indexOf(childOf(part, step)), 1);
}

function childOf(part: unknown, step: string): unknown {
  const child = Array.isArray(part)
    ? part.find((entry) => keyOf(entry) === step)
    : (part as Part | undefined)?.[step];
  return child ?? undefined;
}

/** What an entry holds itself, without the lists and parts in it. */
function ownOf(entry: unknown): Part {
  return Object.fromEntries(Object.entries(entry as Part).filter(([, value]) => !isObject(value)));
}

/** What tells the entries of a list apart. */
function keyOf(entry: unknown): string {
  if (!isObject(entry)) return String(entry);
  const { externalGUID, type, vatNumber, animalCode } = entry;
  return String(externalGUID ?? type ?? vatNumber ?? animalCode ?? JSON.stringify(entry));
}

function isObject(value: unknown): value is Part {
  return typeof value === 'object' && value !== null;
}
