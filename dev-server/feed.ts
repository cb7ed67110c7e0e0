/*
 * Builds the answer to a phone's download from the server's state. `feed` goes through the
 * requested channels: those in `recordKinds` are collected farm by farm and reduced to what
 * changed, while the others are sent whole or not at all. Filters in the request narrow some of
 * them further. A channel without data is missing from `feeds`. The answer's `timestamp` is meant
 * to come back as the next request's `updatedSinceDate`.
 */
import type { ServerState, UserEntry } from './server-state.ts';
import { recordKinds, type ServerRecord } from './record-kinds.ts';

export interface FeedRequest {
  updatedSinceDate?: number | null;
  channels: string[];
  filters?: ({ channel: string } & Record<string, unknown>)[];
}

/** One channel's data: all of it, or just the records that changed. */
export interface Feed {
  data: unknown;
  updateType: 'FULL' | 'INCREMENTAL';
}

export interface FeedAnswer {
  responseCode: string;
  errorID?: string;
  timestamp: number;
  settings: unknown;
  feeds: Record<string, Feed>;
}

type Filter = Record<string, unknown> | undefined;

/** A phone's download: everything, or the changes since the timestamp of its last download. */
export function feed(state: ServerState, user: UserEntry, request: FeedRequest): FeedAnswer {
  // A missing date, `null` and 0 all mean a first download.
  const since = request.updatedSinceDate || 0;
  const updateType = since ? 'INCREMENTAL' : 'FULL';
  const feeds: Record<string, Feed> = {};
  for (const channel of request.channels) {
    const filter = request.filters?.find((one) => one.channel === channel);
    const records = recordKinds.has(channel);
    // Other channels have no record of single changes, so one change to the surroundings or to the
    // user sends them again. With `since` at 100, the surroundings changed at 80 and the user at
    // 120, they are sent.
    const data = records
      ? recordsOfFarms(state, user, channel, since, filter)
      : Math.max(state.surroundingsChanged, user.changed) > since
        ? surroundings(state, user, channel, filter)
        : undefined;
    // Surroundings are marked `FULL` even in a later download, because they are never sent in
    // part.
    if (data) feeds[channel] = { data, updateType: records ? updateType : 'FULL' };
  }
  return { responseCode: '0', timestamp: state.latest, settings: settingsFor(state, user), feeds };
}

function recordsOfFarms(
  state: ServerState,
  user: UserEntry,
  channel: string,
  since: number,
  filter: Filter,
): unknown {
  const { property } = recordKinds.get(channel)!;
  const data: Record<string, unknown> = {};
  for (const farm of user.farms) {
    // If the user joined a farm after the last download, the phone has none of its older records.
    // With `since` at 500 and joining at 600, the farm's records are taken from 0.
    const isNew = (user.joined.get(farm) ?? 0) > since;
    const records = filtered(channel, state.records(channel, farm, isNew ? 0 : since), filter);
    // A first download keeps a farm without records, as an empty entry; a later one leaves it out.
    if (since && !Object.keys(records).length) continue;
    data[farm] = property ? { [property]: records } : records;
  }
  // With no farm left, `undefined` makes `feed` drop the channel.
  if (!Object.keys(data).length) return undefined;
  return channel === 'TORV_MHC_DATA' ? { users: colleagues(state, user), farms: data } : data;
}

function filtered(
  channel: string,
  records: Record<string, ServerRecord>,
  filter: Filter,
): Record<string, ServerRecord> {
  // Without a rule for the channel, or without a filter in the request, all records pass.
  const wanted = wantedRecords[channel];
  if (!wanted || !filter) return records;
  return Object.fromEntries(Object.entries(records).filter(([, record]) => wanted(record, filter)));
}

/** By channel, whether a record passes the request's filter. Old versions of the app don't support all records. */
const wantedRecords: Record<string, (record: ServerRecord, filter: ServerRecord) => boolean> = {
  TORV_GENERIC_TREATMENTS: (record, filter) => {
    const { animal } = record['animalKestrow'] as { animal?: { animalCode?: unknown; birthId?: unknown } };
    // Both conditions have to hold. Only a literal `true` in the filter admits the records in
    // question; a missing option keeps them out.
    return (
      (filter['includeTreatmentsWithoutAnimalID'] === true || !!animal?.animalCode || !!animal?.birthId) &&
      (filter['includeMindaLiveGenericTreatments'] === true || !record['externalProvider'])
    );
  },
  TORV_MHC_DATA: (record, filter) => {
    const { date } = record['mhcRecordPK'] as { date: number };
    // The first day itself is included, and without `fromDate` the limit is 0.
    return date >= Number(filter['fromDate'] ?? 0);
  },
};

/** Data that is always sent whole. */
function surroundings(state: ServerState, user: UserEntry, channel: string, filter: Filter): unknown {
  const { lists, farmData } = state.sample;
  switch (channel) {
    case 'FARMS_SUMMARY':
      // A farm that the state doesn't know adds nothing to the list.
      return user.farms.flatMap((farm) => state.farms.get(farm) ?? []);
    case 'FARMS_USERS':
      return colleagues(state, user);
    case 'CLIENT_SETTINGS':
      // Without a filter this is an empty object, which still counts as data, so the channel is
      // sent.
      return pick(lists[channel], filter?.['settingTypes']);
    case 'COMMUNITY_SETTINGS':
      return pick(lists[channel], filter?.['communities']);
    default:
      // `farmData` is reduced to the user's farms, but a list goes to everyone. A channel in
      // neither gives `undefined` and is left out.
      return lists[channel] ?? (farmData[channel] && pick(farmData[channel], user.farms));
  }
}

/** The people who work on one of the user's farms, and the user. */
function colleagues(state: ServerState, user: UserEntry): Record<number, unknown> {
  // One common farm is enough. The users match themselves this way too, as long as they have a
  // farm.
  const people = state.users.filter((other) => other.farms.some((farm) => user.farms.includes(farm)));
  return Object.fromEntries(
    people.map(({ id, name, firstName, preferredName }) => [id, { name, firstName, preferredName }]),
  );
}

function pick(values: unknown, names: unknown): Record<string, unknown> {
  const known = (values ?? {}) as Record<string, unknown>;
  // Names may be numbers, such as those of farms, but keys are text. Anything other than an array
  // asks for nothing, and unknown names are skipped.
  const asked = Array.isArray(names) ? names.map(String) : [];
  return Object.fromEntries(asked.filter((name) => name in known).map((name) => [name, known[name]]));
}

function settingsFor(state: ServerState, { name, firstName }: UserEntry): unknown {
  return { name, firstName, clientSettings: state.clientSettings() };
}
