import { type AnyRecord, identityOf } from './feed-object-base';
import { commonFields } from './merge/fields';
import { type Dependents, type MergeRules } from './merge/merging';
import { type Fallbacks, ownFarm, type PromisedFallbacks, unlessRemoved } from './normalise';

export type ModelName = `QLApi${string}`;

/** Everything that differs between kinds of records. Loading, saving, sending and downloading are the same for all. */
export interface RecordKind<T extends AnyRecord = AnyRecord> {
  readonly modelName: ModelName;
  readonly channel: string;
  /** The server's methods for one record and for several. Without them, only the server makes records of this kind. */
  readonly methodName?: string;
  readonly methodNameBatch?: string;
  /** The property of downloaded data that holds the farm's records; `null` if the data is the map itself. */
  readonly apiProperty: string | null;
  /** The same for stored data. */
  readonly localProperty: string;
  /** Whether a save sets `lastUpdatedDate` and `lastUpdatedUser`. */
  readonly manageLastUpdated: boolean;
  getFarmId(record: T): number;
  /** The record's key in its collection and in the queue. */
  getExternalObjectId(record: T): string;
  getParentDetailsKeyForFarm(farmId: number): string;
  /** Values for missing fields. */
  readonly fallbacks: Fallbacks | ((record: AnyRecord) => Fallbacks);
  /** Converts a record of an earlier version of the app. */
  migrate?(record: AnyRecord): void;
  /** Special rules for merging two versions of a record. */
  readonly mergeRules: MergeRules;
  readonly settling?: Settling;
}

/**
 * For kinds with thousands of records in a farm: finished records are stored apart from the open ones, so that the app
 * starts as quickly after ten years as in the first. Both functions get records as they are stored, before `normalise`.
 */
export interface Settling {
  /** Increase this when `isSettled` or `abridge` changes: stored records are then split again. */
  readonly version: number;
  isSettled(record: AnyRecord): boolean;
  /**
   * What rules for open records need to know of the finished ones. Keep it short: it is read with the open records at
   * every start.
   */
  abridge(settled: readonly AnyRecord[]): AnyRecord[];
}

type Asked = 'modelName' | 'channel' | 'apiProperty';

interface Entry<T extends AnyRecord>
  extends Pick<RecordKind<T>, Asked>, Partial<Omit<RecordKind<T>, Asked | 'fallbacks' | 'mergeRules'>> {
  /** The farm is added for records that have one, and whether they were removed. */
  readonly fallbacks: PromisedFallbacks<T> | ((record: AnyRecord) => Fallbacks);
  readonly mergeRules?: Partial<MergeRules>;
  /** Beside the record's other fields, those that are entered anew when one of them changes: with another drug its dose. */
  readonly dependents?: readonly Dependents<T extends unknown ? keyof T : never>[];
  /** The channel's name in storage keys, if it is different there. */
  readonly storedAs?: string;
}

/** Defines a kind, with defaults that suit most kinds. */
export function recordKind<T extends AnyRecord>({ storedAs, dependents, ...entry }: Entry<T>): RecordKind<T> {
  const { apiProperty, fallbacks, channel, getFarmId, mergeRules } = entry;
  return {
    localProperty: apiProperty!,
    manageLastUpdated: true,
    getFarmId: ({ farm }) => farm?.idFarmLogical as number,
    getExternalObjectId: identityOf,
    getParentDetailsKeyForFarm: (farmId) => `feed:${storedAs ?? channel}:${farmId}`,
    ...entry,
    mergeRules: { fields: commonFields, ...mergeRules, dependents: dependents as readonly Dependents[] },
    fallbacks:
      getFarmId || typeof fallbacks === 'function'
        ? fallbacks
        : { active: unlessRemoved, farm: ownFarm, ...fallbacks },
  };
}
