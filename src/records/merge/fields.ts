import { pick } from '@/core/lists/pick';
import { type AnyRecord } from '@/records/feed-object-base';

/**
 * Leads to a value that is compared and merged on its own: `['notes']`, or a list and the id of its entry:
 * `['treatmentDoses', '<guid>']`. Parts of an entry have paths of their own.
 */
export type FieldPath = readonly string[];
type Part = Record<string, unknown>;

/**
 * These are always changed and merged together, such as an amount and its unit. The path of a group is that of its first
 * field. What only belongs to a field, such as the batch number to its drug, is named in the `dependents` of its kind.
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
  ['outcome', 'outcomeDate', 'outcomeDetail'],
  ['milkingWithholdingPeriod', 'milkingWithholdingType', 'milkingFrequency', 'extendWhpBy24Hrs'],
  ['drug', 'otherDrugDetail'],
  ['amountPerDose', 'treatmentAmountType'],
  ['disease', 'otherDiseaseDetail'],
  ['teatSealant', 'otherTeatSealantDetail'],
  ['reasonForUse', 'otherReasonForUse'],
  ['plant', 'otherPlantDetail'],
  ['locationType', 'location'],
  ['feedLocation', 'paddock'],
  ['animalCode', 'birthId'],
  ['windSpeed', 'windDirection'],
  ['recordingMethod', 'rateApplied', 'amountApplied', 'amountUnit'],
  ['sourceStatus', 'completionDate', 'completedBy'],
];
const groups = new Map(fieldGroups.flatMap((fields) => fields.map((field) => [field, fields])));
export const groupOf = (field: string): readonly string[] => groups.get(field) ?? [field];

/** Ids and bookkeeping that records of all kinds have. Nobody enters them, so they are never compared. */
const bookkeeping: readonly string[] = [
  ...['externalGUID', 'id', '@c', 'localId', 'localFarmId', 'storedUnder', 'formerVersions', 'entered'],
  ...['lastChanged', 'lastUpdatedUser', 'lastUpdatedDate', 'updatedLocally'],
];
const emptyValues: unknown[] = [null, '', 'INCOMPLETE'];

/** The server may send null among the entries of a list. */
export function dropNulls(part: object): void {
  for (const [field, value] of Object.entries(part)) {
    if (!isObject(value)) continue;
    if (Array.isArray(value) && value.includes(null)) {
      (part as Part)[field] = value.filter((entry) => entry !== null);
    }
    dropNulls((part as Part)[field] as object);
  }
}

/** The same text for equal values, whatever their ids; `''` for an empty one. */
export function comparable(value: unknown, ignored = bookkeeping): string {
  const text = JSON.stringify(value, (field, inner) => {
    if ((ignored.includes(field) && field !== 'externalGUID') || emptyValues.includes(inner))
      return undefined;
    if (!isObject(inner) || Array.isArray(inner)) return inner;
    // Entries that can be removed (`active`) have a random id. In any other object, it is the value that was chosen.
    const { externalGUID, ...parts } = inner;
    return Object.fromEntries(Object.entries('active' in inner ? parts : { ...parts, externalGUID }).sort());
  });
  return !text || text === '{}' ? '' : text;
}

/** Compares and copies the fields of records of one kind. */
export class RecordFields {
  /** By these the entries of its lists are known, besides `externalGUID`. */
  private readonly entryIds: readonly string[];
  private readonly ignored: readonly string[];

  constructor(entryIds: readonly string[] = [], ownBookkeeping: readonly string[] = []) {
    this.entryIds = entryIds;
    this.ignored = [...bookkeeping, ...entryIds, ...ownBookkeeping];
  }

  /** The paths of all values that one of the versions has. */
  pathsOf(...versions: readonly AnyRecord[]): FieldPath[] {
    const paths = versions.flatMap((version) =>
      this.entered(version).flatMap(([field, value]) =>
        isObject(value) && [value, ...Object.values(value)].some(Array.isArray)
          ? this.pathsBelow([field], value)
          : [groupOf(field).slice(0, 1)],
      ),
    );
    return [...new Map(paths.map((path) => [String(path), path])).values()];
  }

  private pathsBelow(above: FieldPath, value: unknown): FieldPath[] {
    if (!isObject(value)) return [];
    const parts = Array.isArray(value)
      ? value.map((entry) => [this.idOf(entry), entry] as const)
      : this.entered(value).filter(([, part]) => isObject(part));
    return parts.flatMap(([step, part]) => {
      const path = [...above, step];
      const below = this.pathsBelow(path, part);
      return Array.isArray(part) ? below : [path, ...below];
    });
  }

  private entered(part: object) {
    return Object.entries(part).filter(([field]) => !this.ignored.includes(field));
  }

  valueAt(record: AnyRecord, path: FieldPath): string {
    if (path.length === 1) return comparable(pick(record as Part, groupOf(path[0])), this.ignored);
    const part = this.partAt(record, path);
    return comparable(isObject(part) ? withoutParts(part) : part, this.ignored);
  }

  isSame(one: AnyRecord, other: AnyRecord, path: FieldPath): boolean {
    return this.valueAt(one, path) === this.valueAt(other, path);
  }

  /** The list entries that `record` must take over: those with an id that it lacks, and dated ones that are newer. */
  entriesToKeep(record: AnyRecord, version: AnyRecord): FieldPath[] {
    return this.entriesIn(version as Part).filter((path) => {
      const [own, other] = [record, version].map((one) => this.partAt(one, path) as AnyRecord | undefined);
      return other!.externalGUID ? !own : secondOf(other) > secondOf(own);
    });
  }

  /** Of the lists on the record itself, and in its parts. */
  private entriesIn(part: Part, above: FieldPath = []): FieldPath[] {
    return Object.entries(part).flatMap(([field, value]) => {
      const path = [...above, field];
      if (Array.isArray(value)) return value.filter(isObject).map((entry) => [...path, this.idOf(entry)]);
      return isObject(value) && !above.length ? this.entriesIn(value, path) : [];
    });
  }

  /** Of an entry with a date but no id, the newer one always wins. */
  isDated(record: AnyRecord, path: FieldPath): boolean {
    const entry = path.length > 1 && (this.partAt(record, path) as AnyRecord | undefined);
    return !!entry && !entry.externalGUID && !!entry.lastUpdatedDate;
  }

  /** Copies a value from `version` to `record`, with all parts of it that `record` lacks. */
  copyValue(record: AnyRecord, path: FieldPath, version: AnyRecord): void {
    let [to, from]: unknown[] = [record, version];
    if (path.length === 1) return this.copyFields(to as Part, from as Part, groupOf(path[0]));
    for (const step of path) {
      const [own, other] = [this.childOf(to, step), this.childOf(from, step)];
      // Odd data may have something else in the place of a list, or of the part that holds it.
      const isOdd = isObject(other) && (!isObject(own) || Array.isArray(own) !== Array.isArray(other));
      if (isOdd || own === undefined || other === undefined) return this.putChild(to as Part, step, other);
      [to, from] = [own, other];
    }
    this.copyFields(to as Part, from as Part, Object.keys({ ...withoutParts(to), ...withoutParts(from) }));
  }

  /**
   * Joins what two versions have changed of a list entry whose value was `base`. Where both have changed a field, the
   * later version wins.
   */
  joinEntry(record: AnyRecord, path: FieldPath, base: string, [earlier, later]: readonly AnyRecord[]): void {
    const entries = [record, earlier, later].map((version) => this.partAt(version, path));
    if (!entries.every(isObject)) return;
    const [entry, one, other] = entries;
    const before = (base ? JSON.parse(base) : {}) as Part;
    for (const field of Object.keys({ ...withoutParts(one), ...withoutParts(other) })) {
      const isChangedLater =
        this.ignored.includes(field) || comparable(other[field]) !== comparable(before[field]);
      entry[field] = (isChangedLater ? other : one)[field];
    }
  }

  private copyFields(to: Part, from: Part, fields: readonly string[]) {
    for (const field of fields) if (field in from || !this.ignored.includes(field)) to[field] = from[field];
  }

  private putChild(part: Part | unknown[], step: string, value: unknown) {
    if (!Array.isArray(part)) part[step] = structuredClone(value);
    else if (value !== undefined) part.push(structuredClone(value));
    else part.splice(part.indexOf(this.childOf(part, step)), 1);
  }

  private partAt(record: AnyRecord, path: FieldPath): unknown {
    return path.reduce<unknown>((part, step) => this.childOf(part, step), record);
  }

  private childOf(part: unknown, step: string): unknown {
    const child = Array.isArray(part)
      ? part.find((entry) => this.idOf(entry) === step)
      : (part as Part | undefined)?.[step];
    return child ?? undefined;
  }

  private idOf(entry: unknown): string {
    if (!isObject(entry)) return String(entry);
    const id = ['externalGUID', ...this.entryIds, 'animalCode']
      .map((field) => entry[field])
      .find((value) => value != null);
    return String(id ?? JSON.stringify(entry));
  }
}

export const commonFields = new RecordFields();

/** The server may cut off the milliseconds. */
function secondOf(entry?: AnyRecord): number {
  return Math.floor((entry?.lastUpdatedDate ?? 0) / 1000);
}

function withoutParts(entry: unknown): Part {
  return Object.fromEntries(Object.entries(entry as Part).filter(([, value]) => !isObject(value)));
}

function isObject(value: unknown): value is Part {
  return typeof value === 'object' && value !== null;
}
