/*
 * Renders the legend for rows with repeated, absent and null levels. Each name is expected once,
 * with Alert before Average although `M` comes first in the rows, because the order is that of
 * `milkLevels`.
 */
import { TestBed } from '@angular/core/testing';

import { MilkLegendComponent } from './milk-legend.component';

it('names each mark that stands in the rows, and no other', async () => {
  const fixture = TestBed.createComponent(MilkLegendComponent);
  const column = { label: 'Today', value: '210' };
  fixture.componentRef.setInput('rows', [
    { title: 'SCC', columns: [{ ...column, level: 'M' }, column, { ...column, level: 'A' }] },
    {
      title: 'FEI Average',
      columns: [
        { ...column, level: 'A' },
        { ...column, level: null },
      ],
    },
  ]);
  await fixture.whenStable();
  const named = (fixture.nativeElement as Element).querySelectorAll('span:not(.unseen)');
  expect([...named].map((it) => it.textContent)).toEqual(['Alert', 'Average']);
});
