/*
 * Checks that the pieces alternate, keep the name's own case, and take a pattern's special
 * characters literally.
 */
import { piecesOf } from './searched-text';

it.each([
  ['Morcef LC', 'or', ['M', 'or', 'cef LC']],
  ['Orbacef', 'or', ['', 'Or', 'bacef']],
  ['5% (w/v) mix.', '% (w/v) MIX.', ['5', '% (w/v) mix.', '']],
  ['<b>bold</b>', '.', ['<b>bold</b>']],
  ['Morcef', '', ['Morcef']],
])('marks in "%s" the searched "%s"', (name, searched, pieces) => {
  expect(piecesOf(name, searched)).toEqual(pieces);
});
