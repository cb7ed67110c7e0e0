import { ofProduct, onPaddock, paddock, product } from '@/testing/land';

import { FeedApplication } from '../feed-application';
import { FertiliserApplication } from '../fertiliser-application';
import { type Product, ProductCabinetEntry } from '../products';
import { keptLines } from './kept-lines';
import { PaddockInFeedApplication } from './lines';
import {
  getAllProductsToSave,
  getPaddocksToSave,
  getProductCabinetEntriesToSave,
  getProductsToSave,
  paddockLinesOf,
} from './to-save';

const takenBack = { active: false };

describe('A record’s lines after an edit', () => {
  const stored = [onPaddock('North'), onPaddock('East'), onPaddock('Hidden')];

  it.each([
    [
      'switches off what was stored',
      [onPaddock('North', 100, takenBack), stored[1]],
      'not North, East, Hidden',
    ],
    [
      'forgets what was added and taken back',
      [...stored, onPaddock('New', 100, takenBack)],
      'North, East, Hidden',
    ],
    ['keeps what was added', [onPaddock('New'), stored[0], stored[1]], 'New, North, East, Hidden'],
    ['leaves alone what the form didn’t show', [], 'North, East, Hidden'],
    [
      'counts a paddock once that somebody else has added meanwhile',
      [stored[0], stored[1], { ...onPaddock('Hidden'), externalGUID: 'added' }],
      'North, East, Hidden, not Hidden',
    ],
  ])('%s', (_, onForm, kept) => {
    const told = keptLines(stored, onForm).map(
      ({ active, paddockExternalGUID }) => `${active ? '' : 'not '}${paddockExternalGUID}`,
    );
    expect(told.join(', ')).toBe(kept);
  });
});

describe('Before a record is saved', () => {
  const unsent = { updatedLocally: true };

  it('go the paddocks and products that the server doesn’t know yet, each once', () => {
    const paddocks = [
      paddock('New', { ...unsent, active: false }),
      paddock('Old'),
      paddock('Unused', unsent),
    ];
    const lines = [
      onPaddock('New', 5, takenBack),
      onPaddock('Old'),
      onPaddock('New'),
      onPaddock('Elsewhere'),
    ];
    expect(getPaddocksToSave(lines, paddocks)).toEqual([paddocks[0]]);

    const products = [product<Product>('Hay', unsent), product<Product>('Meal')];
    const fed = [ofProduct('1 Bales of Hay'), ofProduct('2 Bales of Hay'), ofProduct('3 kg of Meal')];
    expect(getProductsToSave(fed, products)).toEqual([products[0]]);
  });

  it('goes all that a feed or an application names', () => {
    const paddocks = [paddock('North', unsent)];
    const farm = {
      products: [product<Product>('Own', unsent)],
      cabinet: [],
    };
    const first = {
      products: farm.products,
      cabinet: [{ externalGUID: '100:Own' }],
    };
    const paddockOfFeed = new PaddockInFeedApplication({ paddockExternalGUID: 'North' });
    const lines = { paddock: paddockOfFeed, products: [ofProduct('1 kg of Own')] };
    const feed = Object.assign(new FeedApplication(100), lines);
    const spread = new FertiliserApplication(100);
    Object.assign(spread, { paddocks: [onPaddock('North')], product: { externalGUID: 'Own' } });
    for (const record of [feed, spread]) {
      expect(getPaddocksToSave(paddockLinesOf(record), paddocks)).toEqual(paddocks);
    }
    expect(getAllProductsToSave(feed, farm)).toMatchObject(first);
    expect(getAllProductsToSave(spread, farm, spread)).toMatchObject(first);
    expect(getAllProductsToSave(feed, farm, feed)).toMatchObject({ ...first, cabinet: [] });
  });

  it('goes a cabinet entry for each product that it newly uses', () => {
    const waiting = Object.assign(new ProductCabinetEntry(100, 'Waiting'), unsent);
    const cabinet = [new ProductCabinetEntry(100, 'Known'), waiting];
    const before = ['Before', 'Again'].map((name) =>
      ofProduct(`1 kg of ${name}`, { active: name === 'Before' }),
    );
    const lines = ['Before', 'Again', 'Known', 'Waiting', 'New', 'New'].map((name) =>
      ofProduct(`1 kg of ${name}`),
    );
    lines.push(ofProduct('1 kg of Removed', takenBack));

    const entries = getProductCabinetEntriesToSave(100, lines, before, cabinet);
    expect(entries.map(({ externalGUID }) => externalGUID)).toEqual(['100:Again', '100:Waiting', '100:New']);
    expect(entries[1]).toBe(waiting);
  });
});
