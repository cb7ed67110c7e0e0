import { mustBeOnServer, mustBeShown } from './record-checks';
import {
  type EditableField,
  type Entry,
  type FieldEdit,
  type PhoneEvent,
  RecordLog,
  type Save,
  type SavedRecord,
  type SaveEvent,
  Violation,
} from './record-log';

/** Writes down what happens to all records, and finds out when something doesn't hold that the app has told its user. */
export class SaveLog {
  private readonly logs = new Map<string, RecordLog>();
  /** Each save, and the log of its record. */
  private readonly saves = new Map<string, { readonly save: Save; readonly log: RecordLog }>();

  begin(device: string, key: string, record: SavedRecord, entry?: Entry, field?: EditableField): Save {
    const count = this.saves.size + 1;
    const id = `${device} ${count}`;
    record.save = id;
    const edit = field && applyEdit(record, field, count);
    const save = { id, device, record: structuredClone(record), entry, edit };
    this.saves.set(id, { save, log: this.logOf(key) });
    this.note('begun', record);
    return save;
  }

  private logOf(key: string): RecordLog {
    const log = this.logs.get(key) ?? new RecordLog(key);
    this.logs.set(key, log);
    return log;
  }

  /** Something has happened to the save that made a version. */
  note(what: SaveEvent, { save: id = '' }: SavedRecord) {
    const { save, log } = this.saves.get(id) ?? {};
    if (save) log!.events.push({ what, save });
  }

  notePhone(what: PhoneEvent, device: string) {
    for (const { events } of this.logs.values()) events.push({ what, device });
  }

  /** The server has taken a version from this device. */
  taken(device: string, version: SavedRecord, id = version.save) {
    const { log } = this.saves.get(id ?? '') ?? {};
    log?.events.push({ what: 'taken', device, version: structuredClone(version) });
  }

  /** Checks all records of a kind and farm, as the device has just stored them. */
  stored(device: string, collection: string, records: Record<string, SavedRecord>) {
    for (const [identity, version] of Object.entries(records)) {
      const { key, events } = this.logOf(`${collection} ${identity}`);
      const latest = events.findLast(
        (event) => (event.what === 'stored' || event.what === 'cleared') && event.device === device,
      );
      const known = latest?.what === 'stored' ? latest.version : undefined;
      const [was, is] = [known, version].map((one) => one?.lastChanged ?? 0);
      // In whatever order responses arrive.
      if (is < was) throw new Violation(`${device} ${key} goes back from ${was} to ${is}`);
      events.push({ what: 'stored', device, version: { ...version } });
    }
    for (const [identity, log] of this.logsIn(collection)) mustBeShown(log, device, records[identity]);
  }

  /** After a download, a device shows every record that it has confirmed, even if it had lost its database. */
  mustShow(device: string, collection: string, records: Record<string, SavedRecord>) {
    for (const [identity, log] of this.logsIn(collection)) {
      const kept = log.saves.find((save) => save.device === device && log.mustKeep(save));
      if (!kept || records[identity] || log.isNeverSent(device)) continue;
      throw new Violation(`${device} doesn't show ${log.key} any more, which ${kept.id} was told is saved`);
    }
  }

  private logsIn(collection: string): [identity: string, log: RecordLog][] {
    const logs = [...this.logs].filter(([key]) => key.startsWith(`${collection} `));
    return logs.map(([key, log]) => [key.slice(collection.length + 1), log]);
  }

  /** Checks what the server has once all phones are in sync, and what this one was told of it. */
  mustHold(device: string, key: string, record: SavedRecord | undefined) {
    mustBeOnServer(this.logOf(key), device, record);
  }
}

function applyEdit(record: SavedRecord, field: EditableField, count: number): FieldEdit {
  const fields = record as Record<string, unknown>;
  const before = fields[field.field];
  const value = field.newValue(count);
  fields[field.field] = value;
  return { ...field, value, before };
}
