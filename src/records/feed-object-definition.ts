import { type FeedRecord } from './feed-object-base';
import { type Merging } from './merging';
import { type Settling } from './settling';

/** What tells one record kind from another; loading, saving, sending and downloading are written once for all. */
export interface FeedObjectDefinition {
  /** The server's name for the kind. */
  readonly modelName: string;
  readonly channel: string;
  /** The server's methods that take one record, and several. */
  readonly methodName: string;
  readonly methodNameBatch?: string;
  /** Where a farm's records are in downloaded data; null when that is itself the map. */
  readonly apiProperty: string | null;
  /** Where they are in stored data. */
  readonly localProperty: string;
  /** Whether a save notes who made it and when. */
  readonly manageLastUpdated: boolean;
  getFarmId(record: FeedRecord): number;
  getParentDetailsKey(record: FeedRecord): string;
  getParentDetailsKeyForFarm(farmId: number): string;
  /** The record's identity: its key in the stored map and in the queue. */
  getExternalObjectId(record: FeedRecord): string;
  readonly merging?: Merging;
  readonly settling?: Settling;
}
