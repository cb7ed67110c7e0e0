/*
 * Reads the page table as text and checks that each import path, lazy or direct, ends in a folder
 * and a file both named after the page's class.
 */
import { readFileSync } from 'node:fs';

/** "ATRecordOutcomePage" is "at-record-outcome". */
function segmentOf(page: string): string {
  return page
    .replace(/Page$/, '')
    .replace(/([a-z\d])([A-Z])/g, '$1-$2')
    .replace(/([A-Z])([A-Z][a-z])/g, '$1-$2')
    .toLowerCase();
}

const table = readFileSync('src/shell/page-table.ts', 'utf8');
const lazy = [...table.matchAll(/(\w+Page): \(\) =>\s*import\('@\/pages\/([^']+)'\)/g)];
const first = [...table.matchAll(/import \{ (\w+Page) \} from '@\/pages\/([^']+)'/g)];

it('finds each page in the folder that bears its name', () => {
  const misplaced = [...lazy, ...first].filter(([, page, file]) => {
    const segment = segmentOf(page);
    // The added slash lets a path of just home/home.page match for HomePage.
    return !`/${file}`.endsWith(`/${segment}/${segment}.page`);
  });
  expect(misplaced).toEqual([]);
  expect(lazy.length + first.length).toBeGreaterThan(7);
});
