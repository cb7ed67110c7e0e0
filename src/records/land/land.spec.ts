import { ofProduct, onPaddock, paddock, product } from '@/testing/land';

import { AgrichemicalApplicationV2 } from '../agrichemical-application';
import { FeedApplication } from '../feed-application';
import { FertiliserApplication } from '../fertiliser-application';
import { type Product, ProductCabinetEntry } from '../products';
import { keptLines } from './kept-lines';
import { PaddockInFeedApplication, ProductLine } from './lines';
import { repeated } from '@/features/land/repeated';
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

describe('A repeated record', () => {
  const choice = {
    paddocks: [paddock('North'), paddock('Sold', takenBack)],
    products: [
      product<Product>('Urea'),
      product<Product>('Withdrawn', takenBack),
      product<Product>('Own', { type: 'Custom' }),
      product<Product>('Dropped', { type: undefined }),
    ],
    cabinet: [new ProductCabinetEntry(100, 'Own')],
  };
  const paddocks = [onPaddock('North', 80), onPaddock('Sold'), onPaddock('Elsewhere')];
  const products = ['Urea', 'Withdrawn', 'Own', 'Dropped'].map((name) => ofProduct(`2 kg of ${name}`));
  const done = { id: 7, lastChanged: 5, appliedDate: 1, notes: 'Wet', lastUpdatedDate: 3, feedFedTo: 'Cows' };
  const lineOf = (line: object) => ({ ...line, externalGUID: expect.stringMatching(/-4/) });

  it('of a spray has its answers, what can still be chosen, and room for other products', () => {
    const answers = {
      plant: { name: 'Dock' },
      rateApplied: 2,
      withholdingPeriod: 0,
      applicationMethod: 'Wand',
    };
    const wind = { windSpeed: 'None', windDirection: 'North' };
    const spray = Object.assign(new AgrichemicalApplicationV2(100), done, answers, wind, {
      paddocks: [{ ...paddocks[0], id: 3 }, ...paddocks.slice(1)],
      products: [...products, ofProduct('1 kg of Urea', takenBack)],
    });
    const again = repeated(AgrichemicalApplicationV2, spray, choice);
    const empty = lineOf(new ProductLine());
    expect(again).toEqual({
      ...new AgrichemicalApplicationV2(100),
      ...answers,
      externalGUID: expect.not.stringMatching(spray.externalGUID),
      paddocks: [lineOf(paddocks[0])],
      products: [lineOf(products[0]), empty, lineOf(products[2]), empty],
    });
  });

  it.each([
    ['North', true],
    ['Sold', false],
  ])('of a feed on %s has a paddock: %s', (name, isThere) => {
    const line = new PaddockInFeedApplication({ paddockExternalGUID: name, areaGrazed: '1/2' });
    const feed = Object.assign(new FeedApplication(100), done, { groupMobName: 'Herd', paddock: line });
    const again = repeated(FeedApplication, feed, choice);
    expect(again).toMatchObject({ groupMobName: 'Herd', paddock: isThere ? lineOf(line) : null });
    expect(JSON.stringify(again)).not.toMatch(/notes|appliedDate|feedFedTo|"id":7/);
  });

  it.each([
    ['Urea', true],
    ['Own', true],
    ['Withdrawn', false],
    ['Dropped', false],
    ['Unknown', false],
  ])('of fertiliser names its product %s: %s', (externalGUID, isOffered) => {
    const spread = Object.assign(new FertiliserApplication(100), {
      product: { externalGUID },
      rateApplied: 40,
    });
    const again = repeated(FertiliserApplication, spread, choice);
    expect(again).toMatchObject({ rateApplied: 40, product: isOffered ? { externalGUID } : {} });
    expect('externalGUID' in again.product).toBe(isOffered);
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
