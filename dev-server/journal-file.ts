import { appendFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

import type { Journal, JournalEntry } from './journal.ts';

/** A line for each event, written before the phone hears that its record was saved. */
export function journalFile(path: string): Journal {
  mkdirSync(dirname(path), { recursive: true });
  return {
    lasts: true,
    read: () => {
      const text = existsSync(path) ? readFileSync(path, 'utf8') : '';
      // A server that was killed while it wrote leaves half a line, whose record nobody was promised.
      const whole = text.slice(0, text.lastIndexOf('\n') + 1);
      if (whole !== text) writeFileSync(path, whole);
      return whole
        .split('\n')
        .slice(0, -1)
        .map((line) => JSON.parse(line) as JournalEntry);
    },
    add: (entry) => appendFileSync(path, `${JSON.stringify(entry)}\n`),
    empty: () => writeFileSync(path, ''),
  };
}
