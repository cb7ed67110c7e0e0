import { hash } from './hash.ts';
import type { AppSettings, Journal, JournalEntry, ServerEvent } from './journal.ts';
import { farmOf, identityOf, type ServerRecord } from './record-kinds.ts';
import { packageIdentifier } from './sample/client-settings.ts';
import type { Access, Farm, Sample, User } from './sample/sample.ts';

interface Kept {
  record: ServerRecord;
  changed: number;
}

export interface UserEntry extends User {
  /** Since when the user may see a farm that was not theirs from the start: all its records are news then. */
  joined: Map<number, number>;
  passwordSet: number;
  changed: number;
}

/** What the server knows: its sample, and on top of it everything that has happened since. */
export class ServerState {
  readonly sample: Sample;
  readonly users: UserEntry[];
  readonly farms: Map<number, Farm>;
  /** The stamp of the latest event. What a phone downloads now holds everything up to it. */
  latest = 0;
  /** When the sample, or anything about a farm, last changed. */
  surroundingsChanged = 0;

  private readonly kept = new Map<string, Map<string, Kept>>();
  /** Bring the rest of a farm's sample. */
  private readonly histories = new Map<number, () => void>();
  private readonly tokens = new Map<string, { userID: number; at: number }>();
  private readonly journal: Journal;
  private readonly time: () => number;
  /** What was set since the sample was made. */
  private settings: AppSettings = {};

  constructor(sample: Sample, journal: Journal, time: () => number) {
    this.sample = sample;
    this.journal = journal;
    this.time = time;
    this.users = sample.users.map((user) => ({ ...user, joined: new Map(), passwordSet: 0, changed: 0 }));
    this.farms = new Map(sample.farms.map((farm) => [farm.id, { ...farm }]));

    const past = journal.read();
    // The sample moves along with the calendar: phones that hold an older one have to hear of it.
    const mark = journal.lasts ? String(hash(JSON.stringify(sample))) : '';
    const begun = past.findLast((entry) => entry.what === 'sample');
    this.latest = past.at(-1)?.at ?? 0;
    const at = begun?.mark === mark ? begun.at : this.happened({ what: 'sample', mark }).at;
    this.surroundingsChanged = at;
    // Long enough ago that a phone which has just signed on doesn't hear of it again.
    const before = at - 3_600_000;
    this.keepAll(sample.records, before);
    for (const [farmId, make] of sample.histories ?? []) {
      this.histories.set(farmId, () => this.keepAll(make(), before));
    }
    for (const entry of past) this.apply(entry);
  }

  /** Writes down what happened before it counts, so that nothing that was answered can be forgotten. */
  happened(event: ServerEvent): JournalEntry {
    this.latest = Math.max(this.time(), this.latest + 1);
    const entry = { at: this.latest, ...event };
    this.journal.add(entry);
    this.apply(entry);
    return entry;
  }

  record(channel: string, farmId: number, identity: string): ServerRecord | undefined {
    return this.shelf(channel, farmId).get(identity)?.record;
  }

  /** A farm's records of one channel that changed after a moment, by their identity. */
  records(channel: string, farmId: number, since = 0): Record<string, ServerRecord> {
    const changed = [...this.shelf(channel, farmId)].filter(([, kept]) => kept.changed > since);
    return Object.fromEntries(changed.map(([identity, kept]) => [identity, kept.record]));
  }

  clientSettings(): Record<string, unknown> {
    const { clientSettings } = this.sample;
    const own = clientSettings[packageIdentifier] as AppSettings | undefined;
    return { ...clientSettings, [packageIdentifier]: { ...own, ...this.settings } };
  }

  userOfToken(token: unknown): { user: UserEntry; signedOn: number } | undefined {
    const session = this.tokens.get(String(token));
    const user = this.users.find(({ id }) => id === session?.userID);
    return session && user && { user, signedOn: session.at };
  }

  private apply(entry: JournalEntry): void {
    const { at } = entry;
    switch (entry.what) {
      case 'saved':
        this.keep(entry.channel, entry.record, at);
        break;
      case 'signed-on':
        this.tokens.set(entry.token, { userID: entry.userID, at });
        break;
      case 'signed-off':
        this.tokens.delete(entry.token);
        break;
      case 'settings':
        this.settings = { ...this.settings, ...entry.settings };
        break;
      case 'access':
        this.changeAccess(entry.userID, entry.access, at);
        break;
      case 'provider': {
        const farm = this.farms.get(entry.farmId);
        const config = { ...entry.config, configLastUpdated: at };
        if (farm) farm.configuredProviders = { ...farm.configuredProviders, [entry.provider]: config };
        this.surroundingsChanged = Math.max(this.surroundingsChanged, at);
      }
    }
  }

  private changeAccess(userID: number, access: Partial<Access>, at: number): void {
    const user = this.users.find(({ id }) => id === userID);
    if (!user) return;
    for (const farm of access.farms ?? []) if (!user.farms.includes(farm)) user.joined.set(farm, at);
    if (access.password !== undefined) user.passwordSet = at;
    Object.assign(user, access, { changed: at });
  }

  private keepAll(records: Sample['records'], at: number): void {
    for (const [channel, some] of Object.entries(records)) {
      for (const record of some) this.keep(channel, record, at);
    }
  }

  private keep(channel: string, sent: ServerRecord, at: number): void {
    const farmId = farmOf(sent);
    const identity = identityOf(channel, sent);
    if (farmId === undefined || !identity)
      throw new Error(`${channel} has no place for ${JSON.stringify(sent)}`);
    this.shelf(channel, farmId).set(identity, { record: ownCopy(sent, identity, at), changed: at });
  }

  private shelf(channel: string, farmId: number): Map<string, Kept> {
    const bringHistory = this.histories.get(farmId);
    this.histories.delete(farmId);
    bringHistory?.();
    const name = `${channel}:${farmId}`;
    const shelf = this.kept.get(name) ?? new Map<string, Kept>();
    this.kept.set(name, shelf);
    return shelf;
  }
}

/** The server's copy of what a phone sent. */
function ownCopy(sent: ServerRecord, identity: string, at: number): ServerRecord {
  const copy: ServerRecord = { ...sent, id: sent['id'] ?? numberFor(identity), lastChanged: at };
  delete copy['updatedLocally'];
  if (Array.isArray(sent['treatmentDoses'])) {
    copy['treatmentDoses'] = sent['treatmentDoses'].map((dose, place) => ({ id: `${at}-${place}`, ...dose }));
  }
  return copy;
}

/** The same record gets the same number, also when the phone never heard of its first one. */
function numberFor(identity: string): number {
  return hash(identity) * 2 ** 20 + (hash(identity, 1) >>> 12);
}
