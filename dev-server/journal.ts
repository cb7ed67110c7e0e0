import type { ServerRecord } from './record-kinds.ts';
import type { Access, ProviderConfig } from './sample/sample.ts';

/** Settings of the co-operative for the app, such as the oldest supported version. */
export type AppSettings = Record<string, unknown>;

/** All events that the server needs after a restart, in order. */
export interface Journal {
  /** False if it is lost when the server ends. */
  readonly lasts: boolean;
  read(): JournalEntry[];
  add(entry: JournalEntry): void;
  empty(): void;
}

/** `at` is the event's timestamp: unique, and higher for later events. */
export type JournalEntry = { at: number } & ServerEvent;

export type ServerEvent =
  | { what: 'sample'; mark: string }
  | { what: 'saved'; channel: string; record: ServerRecord }
  | { what: 'signed-on'; token: string; userID: number }
  | { what: 'signed-off'; token: string }
  | { what: 'settings'; settings: AppSettings }
  | { what: 'access'; userID: number; access: Partial<Access> }
  | { what: 'provider'; farmId: number; provider: string; config: Omit<ProviderConfig, 'configLastUpdated'> };

export function memoryJournal(): Journal {
  let entries: JournalEntry[] = [];
  return {
    lasts: false,
    read: () => entries,
    add: (entry) => void entries.push(entry),
    empty: () => void (entries = []),
  };
}
