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
  /** What the page had shown. */
  readonly before: unknown;
}

/** What somebody has saved, as their page showed it. */
export interface Save {
  readonly id: string;
  readonly device: string;
  readonly record: SavedRecord;
  readonly entry?: Entry;
  readonly edit?: FieldEdit;
}

/**
 * A save has `begun`, is `sent` to the server, and may be `refused` there. Its person only hears in the end that it is saved
 * (`told`), or isn't (`failed`).
 */
export type SaveEvent = 'begun' | 'sent' | 'refused' | 'told' | 'failed';

/** A phone may clear its database when it needs the space. One that is lost never comes back. */
export type PhoneEvent = 'killed' | 'cleared' | 'lost';

/** The server has taken a version from a phone, or a phone has stored one. */
export type VersionEvent = 'taken' | 'stored';

/** Something that happened to a record. Whatever the checks ask is worked out from these. */
export type LogEvent =
  | { readonly what: SaveEvent; readonly save: Save }
  | { readonly what: PhoneEvent; readonly device: string }
  | { readonly what: VersionEvent; readonly device: string; readonly version: SavedRecord };

export class Violation extends Error {}

/** All that happened to one record, in this order. */
export class RecordLog {
  readonly events: LogEvent[] = [];

  /** `key` names the kind, the farm and the identity of the record. */
  constructor(readonly key: string) {}

  get saves(): Save[] {
    return this.events.flatMap((event) => (event.what === 'begun' ? event.save : []));
  }

  /** With their places in the log, and the times when the server took them. */
  versions(what: VersionEvent, device?: string) {
    return this.events.flatMap((event, at) => {
      if (event.what !== what || (device && event.device !== device)) return [];
      return { ...event, at, time: event.version.lastChanged ?? 0 };
    });
  }

  /** The place in the log at which one of these first happened to a save, or to its phone since; `Infinity` if none has. */
  when(save: Save, ...what: LogEvent['what'][]): number {
    let hasBegun = false;
    const index = this.events.findIndex((event) => {
      hasBegun ||= event.what === 'begun' && event.save === save;
      return hasBegun && what.includes(event.what) && isAbout(event, save);
    });
    return index < 0 ? Infinity : index;
  }

  has(save: Save, ...what: LogEvent['what'][]): boolean {
    return this.when(save, ...what) < Infinity;
  }

  /** When it left the memory of its app. */
  settled(save: Save): number {
    return this.when(save, 'stored', 'sent');
  }

  hasArrived(save: Save): boolean {
    return this.versions('taken').some(({ version }) => isIn(version, save));
  }

  /** Whether its person counts on it: they were told that it is saved, or heard nothing before the app was killed. */
  mustKeep(save: Save): boolean {
    const end = this.when(save, 'told', 'failed', 'killed');
    if (end === Infinity || this.isLostWithPhone(save) || this.isForgotten(save) || this.isNotBackedUp(save))
      return false;
    const { what } = this.events[end];
    const isOnItsWay = this.when(save, 'sent') < end && this.when(save, 'refused') > end;
    return what === 'told' || this.when(save, 'stored') < end || (what === 'killed' && isOnItsWay);
  }

  /** Neither the server nor another phone has it. */
  isLostWithPhone(save: Save): boolean {
    const elsewhere = this.versions('stored').filter(({ device }) => device !== save.device);
    const isElsewhere = elsewhere.some(({ version }) => isIn(version, save));
    return this.has(save, 'lost') && !isElsewhere && !this.isOnServer(save);
  }

  /** Another version had taken its place on the server when the phone that could have put it back cleared its database. */
  isForgotten(save: Save): boolean {
    const cleared = this.when(save, 'cleared');
    return cleared < Infinity && this.hasArrived(save) && !this.isOnServer(save, cleared);
  }

  private isOnServer(save: Save, until = Infinity): boolean {
    const taken = this.versions('taken').filter(({ at }) => at < until);
    // A treatment may lie in a record of its own.
    const latest = new Map(taken.map(({ version }) => [version.externalGUID, version]));
    return [...latest.values()].some((version) => isIn(version, save));
  }

  /** The app was killed while it saved, perhaps before the queue was copied to the phone's own store. */
  isNotBackedUp(save: Save): boolean {
    return this.has(save, 'cleared') && this.when(save, 'killed') < this.when(save, 'told', 'failed');
  }

  /** The phone has cleared its database and downloaded nothing since. */
  isCleared(device: string): boolean {
    const latest = this.events.findLast(
      (event) => (event.what === 'stored' || event.what === 'cleared') && event.device === device,
    );
    return latest?.what === 'cleared';
  }

  /** Each of two treatments of a sick animal has a latest save of its own. */
  isOneOfTwo({ beside = [] }: SavedRecord): boolean {
    return beside.length > 0;
  }

  /** It was removed on this phone before it was sent. */
  isNeverSent(device: string): boolean {
    const isRemoved = (save: Save) =>
      save.device === device && save.record.active === false && this.has(save, 'stored');
    return !this.versions('taken').length && this.saves.some(isRemoved);
  }
}

function isAbout(event: LogEvent, save: Save): boolean {
  if ('save' in event) return event.save === save;
  return event.device === save.device && (!('version' in event) || event.version.save === save.id);
}

function isIn(version: SavedRecord, { id, entry, edit }: Save): boolean {
  if (entry) return entry(version);
  return edit ? (version as Record<string, unknown>)[edit.field] === edit.value : version.save === id;
}
