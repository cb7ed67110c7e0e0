import { longestUnaware } from '@/records/merge/merging';

import { checkEdits } from './edit-checks';
import {
  applyEdit,
  type EditableField,
  type Entry,
  holds,
  type LoggedSave,
  type SavedRecord,
  Violation,
} from './logged-save';

/** Remembers every save and what the app told its user about it, and finds out when it doesn't hold. */
export class SaveLog {
  private readonly allSaves = new Map<string, LoggedSave>();
  /** By the key of their record. */
  private readonly saves = new Map<string, LoggedSave[]>();
  /** The `lastChanged` of each stored record, by device and collection, then by identity. */
  private readonly changeTimes = new Map<string, Map<string, number>>();

  constructor(private readonly now: () => number) {}

  add(
    device: string,
    recordKey: string,
    record: SavedRecord,
    entry?: Entry,
    field?: EditableField,
  ): LoggedSave {
    const count = this.allSaves.size + 1;
    const id = `${device} ${count}`;
    record.save = id;
    const edit = field && applyEdit(record, field, count);
    const save: LoggedSave = {
      id,
      device,
      recordKey,
      active: record.active !== false,
      record: structuredClone(record),
      entry,
      edit,
      started: this.now(),
      knownChange: 0,
    };
    this.allSaves.set(id, save);
    this.saves.set(recordKey, [...this.savesOf(recordKey), save]);
    return save;
  }

  private savesOf(recordKey: string): readonly LoggedSave[] {
    return this.saves.get(recordKey) ?? [];
  }

  /** The record has left the memory of its app. */
  sentOrStored({ save: id }: SavedRecord) {
    const save = this.allSaves.get(id ?? '');
    if (save) save.settled ??= this.now();
  }

  /** Checks all records of a kind and farm, as the device has just stored them. */
  recordsStored(device: string, parentKey: string, records: Record<string, SavedRecord>) {
    this.mustNotGoBack(`${device} ${parentKey}`, records);
    for (const record of Object.values(records)) this.sentOrStored(record);
    for (const recordKey of this.saves.keys()) {
      if (!recordKey.startsWith(`${parentKey} `)) continue;
      const record = records[recordKey.slice(parentKey.length + 1)];
      const latest = this.latestConfirmed(device, recordKey).filter(({ cleared }) => record || !cleared);
      if (record || !this.removedBy(device, recordKey)) this.mustBeLatest(latest, record, `${device} shows`);
      if (record) this.mustHaveEntries(recordKey, record, device);
    }
    for (const { save: id, lastChanged } of Object.values(records)) {
      const save = this.allSaves.get(id ?? '');
      if (save?.device !== device) continue;
      save.stored = true;
      save.knownChange = Math.max(save.knownChange, lastChanged ?? 0);
    }
  }

  /** A stored record is never replaced with an older version from the server, in whatever order responses arrive. */
  private mustNotGoBack(collection: string, records: Record<string, SavedRecord>) {
    const before = this.changeTimes.get(collection);
    const after = new Map(
      Object.entries(records).map(([identity, record]) => [identity, record?.lastChanged ?? 0]),
    );
    this.changeTimes.set(collection, after);
    for (const [identity, is] of after) {
      const was = before?.get(identity) ?? 0;
      if (is < was) throw new Violation(`${collection} ${identity} goes back from ${was} to ${is}`);
    }
  }

  /** After a download, a device shows every record that it has confirmed, even if it had lost its database. */
  mustShow(device: string, parentKey: string, records: Record<string, SavedRecord>) {
    for (const { id, recordKey, confirmed, ...save } of this.allSaves.values()) {
      if (save.device !== device || !confirmed || !recordKey.startsWith(`${parentKey} `)) continue;
      if (records[recordKey.slice(parentKey.length + 1)] || this.removedBy(device, recordKey)) continue;
      throw new Violation(`${device} doesn't show ${recordKey} any more, which ${id} was told is saved`);
    }
  }

  private mustHaveEntries(recordKey: string, record: SavedRecord, device?: string) {
    for (const save of this.savesOf(recordKey)) {
      if ((device && save.device !== device) || !save.confirmed || save.cleared) continue;
      if (save.entry && !save.entry(record)) {
        throw new Violation(`${device ?? 'the server'} has lost what ${save.id} entered on ${recordKey}`);
      }
    }
  }

  responseLost({ save: id }: SavedRecord) {
    const save = this.allSaves.get(id ?? '');
    if (save?.arrived) save.unanswered = true;
  }

  /** A phone doesn't download edits on farms that its user can't access at the moment. */
  farmsChanged(farms: readonly number[]) {
    const isKept = ({ recordKey }: LoggedSave) => farms.some((farm) => recordKey.includes(`:${farm} `));
    for (const save of this.allSaves.values()) save.unknowable ||= !isKept(save);
  }

  /** By the server. The app may be killed before it tells its user. */
  refused({ save: id }: SavedRecord) {
    const save = this.allSaves.get(id ?? '');
    if (save) save.refused = true;
  }

  /**
   * The server has accepted a new version of a record. If it was saved without knowing an earlier edit, it overwrites
   * that one. The earlier device then puts its edit back, unless the record is saved again before it has downloaded.
   */
  accepted(device: string, record: SavedRecord, id = record.save) {
    const { recordKey = '' } = this.allSaves.get(id ?? '') ?? {};
    const at = record.lastChanged!;
    const isByOtherApp = device === 'office';
    for (const save of this.savesOf(recordKey)) {
      const hasIt = save.entry?.(record) ?? (save.edit ? holds(save.edit, record) : save.id === record.save);
      if (save.device === device && hasIt) save.arrived = true;
      // What has crossed an entry replaces it, until its own phone brings it again.
      else if (save.entry && !hasIt && save.recordKey.endsWith(` ${record.externalGUID}`))
        save.arrived = false;
    }
    const saves = this.savesOf(recordKey).filter(({ edit }) => edit);
    for (const save of saves) {
      const { field } = save.edit!;
      const hasEdit = holds(save.edit!, record);
      const isNew = hasEdit && device === save.device && (save.replaced || !save.accepted);
      const isSoonAfter = ({ accepted = 0, ...other }: LoggedSave) =>
        other.device !== device && other.edit!.field === field && at - accepted <= longestUnaware;
      if (isNew) save.overlapped ??= saves.some(isSoonAfter);
      if (isNew) save.accepted = at;
      if (hasEdit) save.replaced = undefined;
      if (hasEdit || !save.accepted) continue;
      if (isByOtherApp && !save.replaced) save.corrected = (save.corrected ?? 0) + 1;
      // A date without milliseconds looks like a save of this app, which downloads before it saves.
      if (
        save.corrected === 2 ||
        (isByOtherApp && at - save.accepted > longestUnaware && !(record.lastUpdatedDate! % 1000))
      )
        save.unknowable = true;
      save.replaced ??= at;
      const hasCrossed = save.replaced - save.accepted <= longestUnaware || !!save.corrected;
      const hasLooked = this.versionOn(save.device, recordKey) >= save.replaced;
      if (hasCrossed && at - save.accepted > longestUnaware && !hasLooked) save.unknowable = true;
    }
  }

  /** The `lastChanged` of a record as the device has stored it. */
  private versionOn(device: string, recordKey: string): number {
    const [parentKey, ...identity] = recordKey.split(' ');
    return this.changeTimes.get(`${device} ${parentKey}`)?.get(identity.join(' ')) ?? 0;
  }

  /**
   * The server has accepted a request that arrived late, and with it an old version. Any device may put that right; until
   * then, the old version may be seen.
   */
  acceptedLate({ save: id }: SavedRecord) {
    const late = this.allSaves.get(id ?? '');
    if (late) late.unanswered = true;
    const saves = this.savesOf(late?.recordKey ?? '');
    if (saves.every(({ device }) => device === late?.device)) return;
    for (const save of saves) save.overtaken = true;
  }

  /** The user heard of no refusal, so what was being saved has to be there when the app opens again. */
  appKilled(device: string) {
    for (const save of this.allSaves.values()) {
      if (save.device !== device || save.ended) continue;
      save.ended = 'killed';
      save.confirmed = save.stored || (!!save.settled && !save.refused);
    }
  }

  /** Only records that had reached the server can still be expected. */
  phoneLost(device: string) {
    this.appKilled(device);
    for (const save of this.allSaves.values()) {
      if (save.device !== device) continue;
      if (!save.arrived) save.confirmed = false;
      // An edit that was overwritten just before is lost, too: only this phone could have put it back.
      if (save.replaced && save.replaced - save.accepted! <= longestUnaware) save.unknowable = true;
    }
  }

  databaseCleared(device: string) {
    this.appKilled(device);
    for (const collection of this.changeTimes.keys())
      if (collection.startsWith(`${device} `)) this.changeTimes.delete(collection);
    for (const save of this.allSaves.values()) {
      if (save.device !== device) continue;
      save.cleared = true;
      // What the device itself had merged into the latest version may be lost.
      save.knownChange--;
      // The app may have been killed before the queue was copied to the phone's own store.
      if (save.ended === 'killed') save.confirmed = false;
    }
  }

  /** The server must have the save that was confirmed last on this device, or a later one of another device. */
  mustHold(device: string, recordKey: string, record: SavedRecord | undefined) {
    if (record || !this.removedBy(device, recordKey)) {
      this.mustBeLatest(this.latestConfirmed(device, recordKey), record, 'the server has');
    }
    if (!record) return;
    this.mustHaveEntries(recordKey, record);
    checkEdits(recordKey, record, this.savesOf(recordKey));
    if ('treatmentStartDate' in record) this.mustBeRemovedKnowingly(recordKey, record);
  }

  /** A treatment may only be removed by somebody who had seen all of its doses. */
  private mustBeRemovedKnowingly(recordKey: string, { active }: SavedRecord) {
    if (active !== false) return;
    const saves = this.savesOf(recordKey);
    const entries = saves.filter(({ entry, confirmed, cleared }) => entry && confirmed && !cleared);
    const removals = saves.filter((save) => !save.active);
    if (removals.some(({ record }) => entries.every(({ entry }) => entry!(record)))) return;
    throw new Violation(`the server has removed ${recordKey}, but nobody has who knew of its doses`);
  }

  private mustBeLatest(latest: readonly LoggedSave[], record: SavedRecord | undefined, where: string) {
    // Each of two treatments has a latest save of its own.
    if (record?.beside?.length) return;
    const left = this.allSaves.get(record?.save ?? '');
    for (const save of latest) {
      const own = left?.device === save.device;
      if (own && left.settled! >= save.started) continue;
      // After a phone has lost its database, its own record comes back like one of another phone.
      const fromElsewhere = !own || left.cleared || save.overtaken;
      if (record && fromElsewhere && (record.lastChanged ?? 0) > save.knownChange) continue;
      const found = record ? `${record.save}, changed at ${record.lastChanged},` : 'nothing';
      throw new Violation(
        `${where} ${found} of ${save.recordKey}, but ${save.id} was told, which knew of ${save.knownChange}`,
      );
    }
  }

  /** A record that is removed before it was sent is never sent. */
  private removedBy(device: string, recordKey: string): boolean {
    return this.savesOf(recordKey).some((save) => save.device === device && save.stored && !save.active);
  }

  /** The latest confirmed save of a record on a device; several if they ran at the same time. */
  private latestConfirmed(device: string, recordKey: string): LoggedSave[] {
    const confirmed = this.savesOf(recordKey).filter((save) => save.confirmed && save.device === device);
    return confirmed.filter((save) => !confirmed.some((later) => save.settled! < later.started));
  }
}
