/*
 * Stores the records of one posted item, or says why none of them was stored. The channel picks
 * the kind of record, and all records are checked before the first one changes the state. Whatever
 * is wrong with an item is thrown as a private error and becomes an unsuccessful result in one
 * place, while other errors pass through to the caller. Provider settings branch off early and
 * have their own check.
 */
import type { ServerState, UserEntry } from './server-state.ts';
import { farmOf, identityOf, type RecordKind, recordKinds, type ServerRecord } from './record-kinds.ts';
import type { ProviderConfig } from './sample/sample.ts';

export interface PostedItem {
  channel: string;
  method: { name: string; object?: unknown; objects?: unknown; returnTargetObject?: boolean };
}

export interface PostResult {
  successful: boolean;
  result?: { object?: ServerRecord; objects?: ServerRecord[] };
  error?: string;
}

/** Identities of records that are refused whatever they hold. */
export type Refused = string[] | 'all';

/** Stores what a phone sends, whatever version of the record it had: all records of an item, or none. */
export function post(state: ServerState, user: UserEntry, item: PostedItem, refused: Refused): PostResult {
  try {
    if (!item?.method) throw new Refusal('an item names its method');
    if (item.channel === 'TORV_FARM_PROVIDER_CONFIG') return saveProviderConfig(state, user, item);
    const { channel } = item;
    const kind = recordKinds.get(channel);
    if (!kind) throw new Refusal(`nothing can be saved on channel ${channel}`);
    // Finishes for the whole list before anything is saved: if the second of three records is
    // improper, the first is not stored either. The added fields come last and so replace posted
    // fields of the same name, but the checks look at the record as it was posted.
    const records = recordsOf(kind, item.method).map((record) => ({
      record: { ...record, ...addedTo(channel, user) },
      ...placeOf(user, channel, record),
    }));
    // One refused identity is enough to turn down the whole item.
    if (records.some(({ identity }) => refused === 'all' || refused.includes(identity))) {
      throw new Refusal('the server says no');
    }
    const saved = records.map(({ record, farm, identity }) => {
      state.happened({ what: 'saved', channel, record });
      // Read back from the state, so the phone gets the record as the server now holds it. This
      // needs the state to apply the event before it returns.
      return state.record(channel, farm, identity)!;
    });
    if (!item.method.returnTargetObject) return { successful: true };
    const result = item.method.objects ? { objects: saved } : { object: saved[0] };
    return { successful: true, result };
  } catch (fault) {
    if (fault instanceof Refusal) return { successful: false, error: fault.message };
    throw fault;
  }
}

/** What a record gets on its way in. */
function addedTo(channel: string, user: UserEntry): ServerRecord {
  if (channel === 'TORV_MHC_DATA') return { submittedUser: user.id };
  return channel.endsWith('_PRODUCTS_CUSTOM') ? { type: 'Custom' } : {};
}

/**
 * Marks the faults that a phone is told about. Anything else is thrown again, so that a
 * programming error does not pass for a refused record.
 */
class Refusal extends Error {}

function recordsOf(kind: RecordKind, { name, object, objects }: PostedItem['method']): ServerRecord[] {
  // A single record becomes a list of one, so both methods share the rest of the way. A single
  // method without its object gives a list holding undefined, which passes here and is refused
  // when the record is placed.
  const records = name === kind.method ? [object] : name === kind.batchMethod ? objects : undefined;
  if (!Array.isArray(records) || !records.length) {
    throw new Refusal(`${name} with these records is unknown on ${kind.channel}`);
  }
  return records;
}

/** Where a record belongs, if it is a proper record that this user may save. */
function placeOf(user: UserEntry, channel: string, record: unknown): { farm: number; identity: string } {
  if (typeof record !== 'object' || record === null) throw new Refusal('a record is an object');
  const fields = record as ServerRecord;
  const farm = farmOf(fields);
  if (farm === undefined) throw new Refusal('the record names no farm');
  if (!user.farms.includes(farm)) throw new Refusal(`user ${user.userName} has no access to farm ${farm}`);
  const identity = identityOf(channel, fields);
  if (!identity) throw new Refusal('the record has no identity');
  for (const [name, value] of Object.entries(fields)) {
    // Only fields that are present are checked, and only at the top level. An appliedDate of
    // 1800000000000 or null fits, the text "2027-06-03" does not.
    const fits = name === 'active' ? typeof value === 'boolean' : !name.endsWith('Date') || isTime(value);
    if (!fits) throw new Refusal(`${name} can't be ${JSON.stringify(value)}`);
  }
  return { farm, identity };
}

function isTime(value: unknown): boolean {
  return value === null || Number.isSafeInteger(value);
}

function saveProviderConfig(state: ServerState, user: UserEntry, { method }: PostedItem): PostResult {
  // A missing object becomes an empty one, so it ends in the refusal below and not in a TypeError.
  const { provider, idFarmLogical, enabled, minimumTreatmentStartDate } = (method.object ?? {}) as {
    provider: string;
    idFarmLogical: number;
  } & ProviderConfig;
  if (method.name !== 'upsertFarmProviderConfigs' || !provider || !user.farms.includes(idFarmLogical)) {
    throw new Refusal('a provider setting names its provider and a farm of the user');
  }
  state.happened({
    what: 'provider',
    farmId: idFarmLogical,
    provider,
    config: { enabled, minimumTreatmentStartDate },
  });
  return { successful: true };
}
