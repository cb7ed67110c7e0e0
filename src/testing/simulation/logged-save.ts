import { type AnyRecord } from '@/records/feed-object-base';

/** A record of the simulation, with the id of the save that made this version of it. */
export type SavedRecord = AnyRecord & {
  save?: string;
  /** Other treatments of the same sick animal. */
  beside?: SavedRecord[];
};

/** Returns whether something that was added to a record, such as a dose, is still there. */
export type Entry = (record: SavedRecord) => boolean;

export interface EditableField {
  readonly field: string;
  /** It says how long milk or stock is kept out: the longer value holds, unless somebody saw and shortened it. */
  readonly isWithholding?: boolean;
  /** No two saves ever enter the same value. */
  newValue(count: number): unknown;
}

export interface FieldEdit extends EditableField {
  readonly value: unknown;
  /** The value that the edit has overwritten. */
  readonly before: unknown;
}

/** One save, as the person at the device knows it. */
export interface LoggedSave {
  readonly id: string;
  readonly device: string;
  /** The kind, the farm and the identity of the record. */
  readonly recordKey: string;
  readonly started: number;
  readonly active: boolean;
  /** As it was saved. */
  readonly record: SavedRecord;
  readonly entry?: Entry;
  readonly edit?: FieldEdit;
  /** When it was first stored, or on its way to the server. */
  settled?: number;
  /** The person has heard how it went, or the app was killed before. */
  ended?: 'heard' | 'killed';
  refused?: boolean;
  /** The device has stored it. */
  stored?: boolean;
  /** The app has told the person that it is saved, or at least kept on the device. */
  confirmed?: boolean;
  /** The phone has cleared its database since: the device may not show it until the next download. */
  cleared?: boolean;
  /** A late request of another device has replaced it on the server. */
  overtaken?: boolean;
  /** `lastChanged` of the latest version from the server that the device knew when it stored this save. */
  knownChange: number;
  /** When the server took the edit from this device, and when a version without it followed. */
  accepted?: number;
  replaced?: number;
  /** The record was saved again when no phone could know of this edit any more: the edit isn't checked. */
  unknowable?: boolean;
  /** How often another app has overwritten the edit. The phone puts it back only the first time. */
  corrected?: number;
  /** The server has had it. */
  arrived?: boolean;
  /** The response was lost: the device may not know that the save has arrived. */
  unanswered?: boolean;
  /** Another device had edited the same field only a moment before. */
  overlapped?: boolean;
}

export function holds({ field, value }: FieldEdit, record: object): boolean {
  return (record as Record<string, unknown>)[field] === value;
}

export function applyEdit(record: SavedRecord, field: EditableField, count: number): FieldEdit {
  const fields = record as Record<string, unknown>;
  const before = fields[field.field];
  const value = field.newValue(count);
  fields[field.field] = value;
  return { ...field, value, before };
}

export class Violation extends Error {}
