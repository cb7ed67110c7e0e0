/*
 * Checks the rows of `cabinetList` with and without a search, on entries that repeat a drug's name
 * or differ in type.
 */
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';

import { cabinetList } from './drug-cabinet';

const entry = (drug: string, type = 'RVM') => Object.assign(new DrugCabinetEntry(100, drug, 'Any'), { type });

// Three entries are named 'Orbacef', but its row stands for the first and fourth alone, because
// the fifth has another type.
it('shows each drug once, those of other types last, and removes all entries behind a row', () => {
  const entries = [entry('Orbacef'), entry('Balm', 'Remedy'), entry('Morcef'), entry('Orbacef')];
  entries.push(entry('Orbacef', 'Remedy'));
  const { drugs, row } = cabinetList(entries, '');
  expect(drugs.map(({ drug }) => drug.name)).toEqual(['Morcef', 'Orbacef', 'Balm']);
  expect(row(drugs[1]).standsFor).toEqual([entries[0], entries[3]]);
  expect(drugs.map((drug) => row(drug).before?.length)).toEqual([1, 1, 0]);
});

it('finds drugs of every type, and lets each be removed', () => {
  const { drugs, row } = cabinetList([entry('Orbacef'), entry('Balm', 'Remedy'), entry('Morcef')], 'B');
  expect(drugs.map(({ drug }) => drug.name)).toEqual(['Balm', 'Orbacef']);
  expect(row(drugs[0]).before).toHaveLength(1);
});
