import { appendFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

import type { Journal, JournalEntry } from './journal.ts';

/** One line for each event, written before the response is sent. */
export function journalFile(path: string): Journal {
  mkdirSync(dirname(path), { recursive: true });
  return {
    lasts: true,
    read: () => {
      const text = existsSync(path) ? readFileSync(path, 'utf8') : '';
      // A server killed while writing leaves half a line. The phone got no response for it, and sends it again.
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
