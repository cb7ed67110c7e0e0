/*
 * Pins down which names `bareFileName` lets through and which it refuses.
 */
import { bareFileName } from './files';

it.each(['practices 2026.pdf', 'Märchenwiese 50%.pdf', 'a..b.pdf'])(
  'takes the document name "%s"',
  (name) => {
    expect(bareFileName(name)).toBe(name);
  },
);

// `%252f` is a slash encoded twice: the pattern skips each `25` after the percent sign.
it.each([
  '',
  '.',
  '..',
  '../secret.pdf',
  'folder/a.pdf',
  'folder\\a.pdf',
  '..%2Fsecret.pdf',
  '%252e%252e%252fsecret.pdf',
  'file:a.pdf',
  'a.pdf\u0000.png',
  '.hidden',
  'fileStorage.json',
  'FILESTORAGE.JSON.new',
])('refuses "%s"', (name) => {
  expect(() => bareFileName(name)).toThrow();
});
