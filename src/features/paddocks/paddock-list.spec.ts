import { tab } from '@/components/record-list/record-tabs';
import { paddockSummaries } from '@/features/land/paddock-summaries';
import { grazed, onPaddock, paddock, sprayed } from '@/testing/land';
import { readTab } from '@/testing/record-tabs';
import { nowIs } from '@/testing/treatments';

import { paddockSection } from './paddock-list';
import { type PaddockSortPreferences } from './paddock-order';

const paddocks = [
  paddock('Paddock 10', { blockArea: 2.5 }),
  paddock('Paddock 9'),
  paddock('Creek', { blockArea: 0 }),
  paddock('Hill'),
  paddock('Bridge'),
  paddock('Sold', { active: false }),
];
const feeds = [
  grazed('Paddock 10', '3 Jun', 'PM'),
  grazed('Paddock 9', '3 Jun', 'All Day'),
  grazed('Creek', '1 Jun'),
];
const sprays = [sprayed([onPaddock('Hill')], '2 Jun AM', 3)];
const list = (order: PaddockSortPreferences) => {
  const summaries = paddockSummaries([paddocks, feeds, [], sprays, []], nowIs('3 Jun 14:00'));
  return readTab(tab('', paddockSection(summaries, order))).slice(2) as string[];
};

it('says how each paddock stands', () => {
  expect(list({ sortType: 'paddock-name', ascending: true })).toEqual([
    'Bridge | Not Yet Grazed... | REMOVE, Graze',
    'Creek | Grazed 2 days ago | REMOVE, Graze',
    'Hill | Not Yet Grazed... | WITHHOLDING | REMOVE, Graze',
    'Paddock 9 | Herd A Grazing | REMOVE, Graze',
    'Paddock 10 | 2.5 Ha | Herd A Grazing PM | REMOVE, Graze',
  ]);
});

it.each<[PaddockSortPreferences['sortType'], string[]]>([
  ['paddock-name', ['Bridge', 'Creek', 'Hill', 'Paddock 9', 'Paddock 10']],
  ['last-grazed', ['Paddock 9', 'Paddock 10', 'Creek', 'Bridge', 'Hill']],
])('is in the order of %s, or the other way round', (sortType, names) => {
  const inOrder = (ascending: boolean) => list({ sortType, ascending }).map((row) => row.split(' | ')[0]);
  expect(inOrder(true)).toEqual(names);
  expect(inOrder(false)).toEqual(names.toReversed());
});
