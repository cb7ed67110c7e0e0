import { checkEdits } from './edit-checks';
import { type RecordLog, type Save, type SavedRecord, Violation } from './record-log';

/** Checks what a phone shows of a record. */
export function mustBeShown(log: RecordLog, device: string, record: SavedRecord | undefined) {
  if (!record && log.isCleared(device)) return;
  mustBeLatest(log, device, record, `${device} shows`);
  if (record) mustHaveEntries(log, record, device);
}

/** Checks what the server has of it once all phones are in sync. */
export function mustBeOnServer(log: RecordLog, device: string, record: SavedRecord | undefined) {
  mustBeLatest(log, device, record, 'the server has');
  if (!record) return;
  mustHaveEntries(log, record);
  checkEdits(log, record);
  if ('treatmentStartDate' in record && record.active === false) mustBeRemovedKnowingly(log);
}

/** It must be the latest save of this device, or a later one of another device. */
function mustBeLatest(log: RecordLog, device: string, record: SavedRecord | undefined, where: string) {
  if (record ? log.isOneOfTwo(record) : log.isNeverSent(device)) return;
  const saves = log.saves.filter((save) => save.device === device && log.mustKeep(save));
  // Several if they ran at the same time.
  const latest = saves.filter((save) => !saves.some((later) => log.settled(save) < log.when(later, 'begun')));
  const left = log.saves.find(({ id }) => id === record?.save);
  for (const save of latest) {
    if (left?.device === device && log.settled(left) >= log.when(save, 'begun')) continue;
    const own = log.versions('stored', device).filter(({ version }) => version.save === save.id);
    const known = Math.max(0, ...own.map(({ time }) => time));
    if (record && left?.device !== device && (record.lastChanged ?? 0) > known) continue;
    const found = record ? `${record.save}, changed at ${record.lastChanged},` : 'nothing';
    throw new Violation(`${where} ${found} of ${log.key}, but ${save.id} was told, which knew of ${known}`);
  }
}

function mustHaveEntries(log: RecordLog, record: SavedRecord, device?: string) {
  const isLost = (save: Save) => save.entry && !save.entry(record) && log.mustKeep(save);
  const lost = log.saves.find((save) => (!device || save.device === device) && isLost(save));
  if (lost) throw new Violation(`${device ?? 'the server'} has lost what ${lost.id} entered on ${log.key}`);
}

/** A treatment may only be removed by somebody who had seen all of its doses. */
function mustBeRemovedKnowingly(log: RecordLog) {
  const entries = log.saves.filter((save) => save.entry && log.mustKeep(save));
  const isKnowing = ({ record }: Save) =>
    record.active === false && entries.every(({ entry }) => entry!(record));
  if (log.saves.some(isKnowing)) return;
  throw new Violation(`the server has removed ${log.key}, but nobody has who knew of its doses`);
}
