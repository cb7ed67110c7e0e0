/*
 * Feeds one signal a series of lists and checks that paddocks already seen keep their places, even
 * after a spell without a list.
 */
import { signal } from '@angular/core';

import { paddock } from '@/testing/land';

import { inSteadyOrder } from './steady-order';

it('leaves paddocks where they were when a colleague adds, renames or removes one', () => {
  const summaries = signal<{ paddock: ReturnType<typeof paddock> }[] | undefined>(undefined);
  const ordered = inSteadyOrder(summaries);
  const listed = (...paddocks: ReturnType<typeof paddock>[]) => {
    summaries.set(paddocks.map((paddock) => ({ paddock })));
    // Each list must be read before the next is set, as signals compute lazily and an unread list
    // would leave no places behind.
    return ordered()!.map(({ paddock }) => paddock.name);
  };
  const [hill, nook, north] = ['Hill', 'Nook', 'North'].map((name) => paddock(name));
  expect(ordered()).toBeUndefined();
  expect(listed(hill, nook, north)).toEqual(['Hill', 'Nook', 'North']);
  // The renamed copy keeps its GUID, so it keeps third place, while Creek is new and goes last
  // though listed first.
  expect(listed(paddock('Creek'), { ...north, name: 'Far North' }, hill, nook)).toEqual([
    ...['Hill', 'Nook', 'Far North'],
    'Creek',
  ]);
  summaries.set(undefined);
  expect(ordered()).toBeUndefined();
  expect(listed(paddock('Creek'), hill, north)).toEqual(['Hill', 'North', 'Creek']);
});
