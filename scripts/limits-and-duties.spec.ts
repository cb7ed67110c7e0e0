/*
 * Walks the document from top to bottom: a link to a file sets the text to search, and each list
 * item after it must occur in that text.
 */
import { readFileSync } from 'node:fs';

const page = readFileSync('docs/limits-and-duties.md', 'utf8');

/** What a file says, however it is set. */
function wordsOf(file: string): string {
  const text = readFileSync(file, 'utf8').replace(/<\/?(b|i|button)\b[^<>]*>/g, '');
  return text.replaceAll('&amp;', '&').replace(/(<br ?\/?>|&nbsp;|\s)+/g, ' ');
}

it('shows the co-operative what the app says, word for word', () => {
  let words = '';
  let found = 0;
  const unsaid: string[] = [];
  for (const [, file, sentence] of page.matchAll(/\]\(\.\.\/(.+?)\)|^- (.+)/gm)) {
    if (file) words = wordsOf(file);
    else if (words.includes(sentence)) found++;
    else unsaid.push(sentence);
  }
  expect(unsaid).toEqual([]);
  // Fails too if the pattern stops matching the document.
  expect(found).toBeGreaterThan(100);
});
