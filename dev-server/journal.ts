/** What the server must remember beyond its own life, in the order in which it happened. */
export interface Journal {
  readonly entries: readonly JournalEntry[];
  add(entry: JournalEntry): void;
}

export type JournalEntry = Readonly<Record<string, unknown>>;
