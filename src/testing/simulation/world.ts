import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { type FarmSummary } from '@/records/farm-summary';
import { type AnyRecord } from '@/records/feed-object-base';
import { type Edit } from '@/records/merge/edit';
import { type RecordKind } from '@/records/record-kind';
import { kindOf } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { asLoaded, refOf, type RecordMap } from '@/server/farm-data/record-transaction';
import { RecordStore } from '@/server/farm-data/record-store';
import { settledKey } from '@/server/farm-data/stored-collection';
import { RefreshService } from '@/server/feed/refresh.service';
import { LogonService } from '@/server/session/logon.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { identityOf } from '../../../dev-server/record-kinds.ts';
import { Device } from './device';
import { isFound, type Kind, kinds } from './kinds';
import { Connection } from './connection';
import { Backend, people, type Person } from './backend';
import { type StoredNews } from './stepped-storage';
import { breathe, long, Scheduler } from './scheduler';
import { type Entry, type EditableField, type SavedRecord, Violation } from './record-log';
import { SaveLog } from './save-log';

const names = ['red', 'blue', 'green'];

/** Two phones or more, the server, and a log of all saves. */
export class World {
  readonly scheduler: Scheduler;
  readonly phones: readonly Device[];
  /** Violations and unexpected errors. */
  readonly faults: unknown[] = [];
  private readonly saveLog = new SaveLog();
  private readonly seenElsewhere = new Map<Kind, RecordMap>();
  private names = 0;
  readonly backend: Backend;

  constructor(log?: string[], phones = 2) {
    this.scheduler = new Scheduler(log);
    this.backend = new Backend(() => this.scheduler.time);
    this.phones = names.slice(0, phones).map((name) => this.device(name));
  }

  newName(): string {
    return `record ${++this.names}`;
  }

  async end() {
    for (const phone of this.phones) phone.kill();
    await breathe();
  }

  kill(phone: Device) {
    phone.kill();
    this.saveLog.notePhone('killed', phone.name);
  }

  /** The phone ends the app and deletes its database, because it needs the space. */
  clearDatabase(phone: Device) {
    this.kill(phone);
    this.saveLog.notePhone('cleared', phone.name);
    phone.clearDatabase();
    phone.hasLostData = true;
  }

  async start(phone: Device) {
    await phone.start();
    const leave = (isAsked: boolean) => isAsked || this.signedOutByApp(phone);
    phone.get(EventService).subscribe('user:logout-initiated', leave);
    if (phone.hasLostData) for (const farm of people.kim) this.succeed(this.mustShow(phone, farm, true));
  }

  /** The phone is never used again. */
  lose(phone: Device) {
    const left = this.phones.filter(({ isGone }) => !isGone);
    if (left.length < 3) return;
    this.kill(phone);
    phone.isGone = true;
    this.saveLog.notePhone('lost', phone.name);
  }

  /** Another app edits the version that it has downloaded last, without downloading first. */
  async correctElsewhere(kind: Kind, field: EditableField, pick: number) {
    const recordKind = kindOf(kind.list);
    const [farm] = people.kim;
    const records = this.seenElsewhere.get(kind) ?? this.lookElsewhere(kind);
    this.seenElsewhere.delete(kind);
    const identities = Object.keys(records).filter((identity) => !isFound(records[identity]));
    const identity = identities[pick % identities.length];
    if (!identity) return;
    const record: SavedRecord = structuredClone(records[identity]);
    const about = `${recordKind.getParentDetailsKeyForFarm(farm)} ${identity}`;
    this.saveLog.begin('office', about, record, undefined, field);
    const version = await this.backend.correct(recordKind.channel, { ...record });
    this.saveLog.taken('office', version as SavedRecord);
  }

  /** The office saves the current version. */
  async changePlanAction(farm: number) {
    const [{ save }] = this.backend.server.records('TORV_FEP_ACTIONS', farm) as SavedRecord[];
    const version = await this.backend.changePlanAction(farm);
    this.saveLog.taken('office', version as SavedRecord, save);
  }

  lookElsewhere(kind: Kind): RecordMap {
    const records = structuredClone(this.onServer(kindOf(kind.list), people.kim[0]));
    this.seenElsewhere.set(kind, records);
    return records;
  }

  /** Steps that are due meanwhile run. */
  passTime(minutes: number): Promise<void> {
    return this.scheduler.until(this.scheduler.time + minutes * 60_000);
  }

  /** Starts a user's action. It may fail with an `AppError`, which the app shows; any other failure is a fault. */
  begin(work: Promise<unknown>) {
    work.catch((failure) => failure instanceof AppError || this.faults.push(failure));
  }

  /** Starts something that must not fail. */
  succeed(work: Promise<unknown>) {
    work.catch((failure) => this.faults.push(failure));
  }

  /** The current farm, which must be one of the user's. */
  async currentFarm(device: Device): Promise<FarmSummary | undefined> {
    const { name, signOuts, person } = device;
    const farm = await device.get(FarmService).loadCurrentFarmSummary();
    // The user has signed out meanwhile, or somebody else has signed in.
    if (device.signOuts > signOuts || device.person !== person) return undefined;
    if (farm && person && !people[person].includes(farm.id)) {
      throw new Violation(`${name} lets ${person} work on ${farm.id}`);
    }
    return farm;
  }

  async save(
    device: Device,
    kind: Kind,
    edits: readonly Edit<SavedRecord>[],
    entries: (Entry | undefined)[] = [],
    field?: EditableField,
  ) {
    const recordKind = kindOf(kind.list);
    const saves = edits.map(({ record }, index) => {
      const { parentKey, identity } = refOf(recordKind, record);
      return this.saveLog.begin(device.name, `${parentKey} ${identity}`, record, entries[index], field);
    });
    const { connection, person, signOuts, failedWrites } = device;
    const { refusals } = connection;
    const farmService = device.get(FarmService);
    try {
      await kind.save(device, edits);
    } catch (refusal) {
      const farms = await farmService.loadFarmSummaries();
      const hasReason =
        !farms?.some(({ id }) => id === recordKind.getFarmId(edits[0].record)) ||
        device.failedWrites > failedWrites ||
        !person ||
        device.signOuts > signOuts ||
        connection.refusals > refusals;
      if (!hasReason)
        throw new Violation(`${device.name} refuses ${saves[0].id} for no reason`, { cause: refusal });
      for (const { record } of saves) this.saveLog.note('failed', record);
      throw refusal;
    }
    for (const { record } of saves) this.saveLog.note('told', record);
    this.scheduler.log?.push(`${device.name} is told that ${saves.map(({ id }) => id)} is saved`);
  }

  async signIn(device: Device, person: Person) {
    const { signOuts } = device;
    const isNew = await device.get(LogonService).logon(person, 'secret');
    // The server may have ended the session before the app was done with the sign-on.
    if (isNew && device.session() && signOuts === device.signOuts) device.person = person;
    await device.get(FarmService).loadCurrentFarmSummary(true);
  }

  /** Sends and downloads. Afterwards the phone must show again what it had lost. */
  async refresh(device: Device): Promise<boolean> {
    const { hasLostData } = device;
    const hasArrived = await device.get(RefreshService).refresh();
    if (!hasArrived || !hasLostData) return hasArrived;
    device.hasLostData = false;
    const farms = (await device.get(FarmService).loadFarmSummaries()) ?? [];
    for (const { id } of farms) await this.mustShow(device, id);
    return true;
  }

  /** Checks that a phone shows all that it has confirmed. With `isToDownload`, the next download may bring the rest. */
  private async mustShow(device: Device, farm: number, isToDownload = false) {
    for (const kind of kinds) {
      const recordKind = kindOf(kind.list);
      const records = await device.get(RecordStore).loadRecords(recordKind, farm);
      const shown = isToDownload ? { ...this.onServer(recordKind, farm), ...records } : records;
      this.saveLog.mustShow(device.name, recordKind.getParentDetailsKeyForFarm(farm), shown);
    }
  }

  private onServer({ channel }: RecordKind, farm: number): RecordMap {
    const records = this.backend.server.records(channel, farm);
    return Object.fromEntries(records.map((record) => [identityOf(channel, record)!, record])) as RecordMap;
  }

  /** Only downloads, as pages do after a save of which they need the server's version. */
  async download(device: Device) {
    const session = await device.get(UserSessionService).loadSession();
    if (session) await device.get(RefreshService).refreshFromApi(session);
  }

  /** Signs the user out and `person` in while an outdated download is on its way, or being stored. */
  async handOver(device: Device, person: Person, slow: Device | Connection) {
    if (device.person) {
      await this.changePlanAction(100);
      const refresh = this.refresh(device);
      this.begin(refresh);
      await Promise.race([refresh, slow.delayNext()]);
      await this.changePlanAction(100);
      const events = device.get(EventService);
      const hasLeft = new Promise((resolve) => events.subscribe('user:logout-completed', resolve));
      this.signOut(device);
      await hasLeft;
    }
    await this.signIn(device, person);
  }

  signOut(device: Device) {
    device.person = undefined;
    device.signOuts++;
    device.left = device.session()?.token;
    device.get(EventService).publish('user:logout-initiated', true);
  }

  /** Ends all trouble: all phones go online, and sync until nothing is left to send. */
  async calmDown() {
    const phones = this.phones.filter(({ isGone }) => !isGone);
    for (const phone of phones) {
      phone.connection.mend();
      phone.room = Infinity;
    }
    await this.scheduler.takeAll();
    for (const device of phones) this.succeed(this.mustServeItsPerson(device));
    await this.scheduler.takeAll();
    this.backend.changeFarms('kim', people.kim);
    const newcomers = phones.filter(({ person }) => person !== 'kim');
    for (const device of newcomers) this.succeed(this.signIn(device, 'kim'));
    await this.scheduler.takeAll();
    for (const device of newcomers) this.succeed(this.mustHaveSentAll(device));
    await this.scheduler.takeAll();
    for (const device of [...phones, ...phones, ...phones]) {
      device.connection.downloads.length = 0;
      // The app opens, and finds a connection at the same time.
      this.succeed(device.get(RefreshService).refresh());
      this.succeed(device.get(RefreshService).refresh());
      await this.scheduler.takeAll();
      this.succeed(this.mustHaveSentAll(device));
      await this.scheduler.takeAll();
      // Phones that refresh within seconds may not see each other's changes.
      await this.passTime(2);
    }
    // By the second refresh, everything is sent and only changes are downloaded.
    for (const { name, connection } of phones) {
      if (connection.downloads.length === 1 && connection.downloads[0]) continue;
      this.faults.push(new Violation(`${name} downloads more than what is new: ${connection.downloads}`));
    }
    for (const device of phones) this.succeed(this.mustAgree(device));
    await this.scheduler.takeAll();
  }

  private signedOutByApp(device: Device) {
    const session = device.session();
    if (session && !device.connection.refusedTokens.delete(session.token)) {
      this.faults.push(new Violation(`${device.name} signs ${session.userName} out for no reason`));
    }
    device.person = undefined;
  }

  /** Nothing begun by an earlier user may affect this one. All but Kim, who may see every farm, sign out then. */
  private async mustServeItsPerson(device: Device): Promise<void> {
    const session = await device.get(UserSessionService).loadSession();
    if (session && session.token === device.left) {
      throw new Violation(`${device.name} has signed ${session.userName} in again`);
    }
    if (device.person && session?.userName !== device.person) {
      throw new Violation(
        `${device.name} has a session of ${session?.userName}, but ${device.person} has signed on`,
      );
    }
    const hasArrived = session && (await this.refresh(device));
    // Otherwise the server has ended the session, and the app says so a moment later.
    if (!hasArrived) await this.scheduler.turn({ killed: false }, () => undefined, long);
    // Another user has signed in meanwhile.
    const latest = await device.get(UserSessionService).loadSession();
    if (session && latest && latest.token !== session.token) return this.mustServeItsPerson(device);
    if (session && device.person) {
      if (!hasArrived) throw new Violation(`${device.name} can't download anything for ${session.userName}`);
      const farms = (await device.get(FarmService).loadFarmSummaries())?.map(({ id }) => id);
      if (String(farms) !== String(this.backend.farmsOf[session.userName as Person])) {
        throw new Violation(`${device.name} shows the farms ${farms} to ${session.userName}`);
      }
      const farm = await this.currentFarm(device);
      if (!farms?.includes(farm!.id))
        throw new Violation(`${device.name} works on ${farm?.id}, not ${farms}`);
      await this.mustHaveSentAll(device);
    }
    if (session?.userName !== 'kim') this.signOut(device);
  }

  private async mustHaveSentAll(device: Device) {
    if (!(await device.get(FarmService).hasQueuedChanges())) return;
    const queue = await device.get(RecordStore).loadQueuedRecords();
    throw new Violation(`${device.name} still wants to send ${JSON.stringify(queue)}`);
  }

  private async mustAgree(device: Device) {
    await this.mustHaveSentAll(device);
    for (const kind of kinds) {
      const recordKind = kindOf(kind.list);
      for (const farm of people.kim) {
        const parentKey = recordKind.getParentDetailsKeyForFarm(farm);
        const stored = await device.get(RecordStore).loadRecords(recordKind, farm);
        const known = withBeside(this.onServer(recordKind, farm));
        for (const identity of new Set([...Object.keys(stored), ...Object.keys(known)])) {
          const about = `${parentKey} ${identity}`;
          this.saveLog.mustHold(device.name, about, known[identity]);
          if (!known[identity] && !stored[identity].active) continue;
          const place = { kind: recordKind, farmId: farm, parentKey, identity };
          const [here, there] = [stored, known].map((records) =>
            JSON.stringify({
              ...asLoaded(place, records[identity]),
              storedUnder: undefined,
              entered: undefined,
              beside: undefined,
            }),
          );
          if (here !== there)
            throw new Violation(`${device.name} has ${here} of ${about}, the server ${there}`);
        }
      }
    }
  }

  private device(name: string): Device {
    const connection = new Connection(name, this.scheduler, this.backend.server, this.saveLog);
    const stores: StoredNews = (written, all) => this.check(name, written, all);
    const fails = (fault: unknown) => this.faults.push(fault);
    return new Device(name, connection, this.scheduler, stores, fails);
  }

  /** A user's device must not store farms that only another user may see. */
  private mustBelong(name: string, farms: FarmSummary[]) {
    const person = this.phones.find((phone) => phone.name === name)?.session()?.userName as
      Person | undefined;
    if (person && farms.some(({ id }) => !people[person].includes(id))) {
      throw new Violation(`${name} gives ${person} farms of somebody else`);
    }
  }

  /** Checks each write: a device may never show less than it has confirmed. */
  private check(device: string, ...[written, all]: Parameters<StoredNews>) {
    for (const [key, value] of written) {
      if (key.startsWith('feed:FARMS_SUMMARY')) this.mustBelong(device, value as FarmSummary[]);
      if (!/^feed:.*:\d+$/.test(key)) continue;
      const records = { ...recordsOf(all.get(settledKey(key))), ...recordsOf(value) };
      this.scheduler.log?.push(`${device} stores ${key}: ${summary(records)}`);
      this.saveLog.stored(device, key, withBeside(records));
    }
  }
}

/** Each sick animal's record with her other treatments. */
function withBeside(records: RecordMap): RecordMap {
  const found = Object.values(records).filter((record) => record && isFound(record));
  const besides = found.map((record) => {
    const isBeside = (other: AnyRecord) =>
      other !== record && other.externalGUID!.slice(0, 24) === record.externalGUID!.slice(0, 24);
    return [record.externalGUID, { ...record, beside: found.filter(isBeside) }];
  });
  return { ...records, ...Object.fromEntries(besides) };
}

function recordsOf(value: unknown): RecordMap | undefined {
  const maps = Object.entries((value ?? {}) as Record<string, RecordMap>);
  return maps.find(([name]) => !['farmId', 'settled'].includes(name))?.[1];
}

function summary(records: Record<string, SavedRecord>): string {
  return Object.entries(records)
    .map(
      ([identity, { save, lastChanged, active }]) =>
        `${identity}${active === false ? ' (removed)' : ''} by save ${save}, changed at ${lastChanged}`,
    )
    .join('; ');
}
