/*
 * Gives `named` entries that its types rule out, and an object instead of a list.
 */
import { named } from './named';

it('leaves out what nobody could search for by its name', () => {
  const sent = [null, {}, { name: null }, { name: '' }, { name: 12 }, { name: 'Mastitis' }];
  expect(named(sent as { name: string }[])).toEqual([{ name: 'Mastitis' }]);
  expect(named({} as [])).toEqual([]);
});
