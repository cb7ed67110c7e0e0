import { readFileSync } from 'node:fs';

/** The app's table of pages, for tools that read it as a text. */
export const pageTable = readFileSync('src/shell/page-table.ts', 'utf8');

export const pageNames = [...pageTable.matchAll(/^ {2}(\w+Page): /gm)].map(([, name]) => name);

/** "ATRecordOutcomePage" is "at-record-outcome". */
export function segmentOf(page: string): string {
  return page
    .replace(/Page$/, '')
    .replace(/([a-z\d])([A-Z])/g, '$1-$2')
    .replace(/([A-Z])([A-Z][a-z])/g, '$1-$2')
    .toLowerCase();
}
