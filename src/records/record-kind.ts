import { type AnyRecord, identityOf } from './feed-object-base';
import { type MergeRules } from './merge/merging';
import { type Fallbacks, ownFarm, type PromisedFallbacks } from './normalise';

/** The server's name for a kind. */
export type ModelName = `QLApi${string}`;

/** What tells one kind of record from another; loading, saving, sending and downloading are written once for all. */
export interface RecordKind<T extends AnyRecord = AnyRecord> {
  readonly modelName: ModelName;
  readonly channel: string;
  /** The server's methods that take one record, and several. Without them, only the server makes such records. */
  readonly methodName?: string;
  readonly methodNameBatch?: string;
  /** Where a farm's records are in downloaded data; null when that is itself the map. */
  readonly apiProperty: string | null;
  /** Where they are in stored data. */
  readonly localProperty: string;
  /** Whether a save notes who made it and when. */
  readonly manageLastUpdated: boolean;
  getFarmId(record: T): number;
  /** The record's identity: its key in the stored map and in the queue. */
  getExternalObjectId(record: T): string;
  getParentDetailsKeyForFarm(farmId: number): string;
  /** What stands for what a record lacks. */
  readonly fallbacks: Fallbacks | ((record: AnyRecord) => Fallbacks);
  /** Brings a record that an earlier version of the app has written to today's shape. */
  migrate?(record: AnyRecord): void;
  /** What else holds where two people have changed the same record. */
  readonly mergeRules?: MergeRules;
  readonly settling?: Settling;
}

/**
 * A kind of which farms have thousands keeps records with which nothing is left to do apart from the open ones, so that
 * the app starts as quickly after ten years as in the first. Both rules see records as they are stored, before they are
 * made whole.
 */
export interface Settling {
  /** Raise it with each change of a rule: until all is stored by the new rules, the old order isn't relied on. */
  readonly version: number;
  isSettled(record: AnyRecord): boolean;
  /** What rules about the open records have to know of the settled ones, in as few and as short records as will do. */
  abridge(settled: readonly AnyRecord[]): AnyRecord[];
}

type Asked = 'modelName' | 'channel' | 'apiProperty';

interface Entry<T extends AnyRecord>
  extends Pick<RecordKind<T>, Asked>, Partial<Omit<RecordKind<T>, Asked | 'fallbacks'>> {
  /** Besides the farm of a record that names it. */
  readonly fallbacks: PromisedFallbacks<T> | ((record: AnyRecord) => Fallbacks);
  /** The name that the store has for the channel, where it has another. */
  readonly storedAs?: string;
}

/** The entry of a kind, which stands beside the shape of its records. What isn't said is as with most kinds. */
export function recordKind<T extends AnyRecord>({ storedAs, ...entry }: Entry<T>): RecordKind<T> {
  const { apiProperty, fallbacks, channel, getFarmId } = entry;
  return {
    localProperty: apiProperty!,
    manageLastUpdated: true,
    getFarmId: ({ farm }) => farm?.idFarmLogical as number,
    getExternalObjectId: identityOf,
    getParentDetailsKeyForFarm: (farmId) => `feed:${storedAs ?? channel}:${farmId}`,
    ...entry,
    fallbacks: getFarmId || typeof fallbacks === 'function' ? fallbacks : { farm: ownFarm, ...fallbacks },
  };
}
