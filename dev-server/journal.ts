import type { ServerRecord } from './record-kinds.ts';
import type { Access, ProviderConfig } from './sample/sample.ts';

/** What the co-operative may set for the app, such as the versions that it still supports. */
export type AppSettings = Record<string, unknown>;

/** What must outlive the server, in the order in which it happened. */
export interface Journal {
  /** Whether another server will read it after this one. */
  readonly lasts: boolean;
  read(): JournalEntry[];
  add(entry: JournalEntry): void;
  empty(): void;
}

/** `at` is the time stamp of the event: no two have the same, and a later one has a higher one. */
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
