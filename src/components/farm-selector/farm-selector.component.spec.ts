import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { TabsService } from '@/navigation/tabs.service';
import { FarmSelectorPage } from '@/pages/start/farm-selector.page';
import { type FarmSummary } from '@/records/farm-summary';
import { FarmService } from '@/server/farm-data/farm.service';
import { tap } from '@/testing/fields';

import { FarmSelectorComponent } from './farm-selector.component';

async function open(
  component: typeof FarmSelectorComponent | typeof FarmSelectorPage,
  ids: number[],
  current?: number,
) {
  const log: string[] = [];
  const farms = ids.map((id): FarmSummary => ({ id }));
  // Stays undefined when `current` is left out or isn't among the ids, which is how the tests get
  // a farm that is gone.
  let currentFarm = farms.find(({ id }) => id === current);
  TestBed.configureTestingModule({
    providers: [
      { provide: TabsService, useValue: {} },
      {
        provide: NavigationStack,
        useValue: {
          push: async (page: string) => void log.push(page),
          close: async () => void log.push('left'),
          pageOpened: () => undefined,
          pageClosed: () => undefined,
        },
      },
      {
        provide: FarmService,
        useValue: {
          loadFarmSummaries: async () => farms,
          loadCurrentFarmSummary: async () => currentFarm,
          saveCurrentFarmSummary: async (farm: FarmSummary) => {
            currentFarm = farm;
            log.push(`saved ${farm.id}`);
          },
          formatFarm: (farm?: FarmSummary) => String(farm?.id ?? ''),
        },
      },
    ],
  });
  TestBed.inject(EventService).subscribe('farmSelector:selected', ({ id }) => log.push(`now ${id}`));
  const fixture = TestBed.createComponent<unknown>(component);
  await vi.waitFor(async () => {
    await fixture.whenStable();
    // Loading is asynchronous, so this waits for a sign of loaded farms: an arrow, a radio row, or
    // a bold number when there is a single farm and no arrow.
    expect((fixture.nativeElement as HTMLElement).innerHTML).toMatch(/Next farm|radio"|\d<\/b>/);
  });
  const shown = () => (fixture.nativeElement as HTMLElement).textContent.trim();
  const buttons = () => (fixture.nativeElement as HTMLElement).querySelectorAll('button').length;
  return { fixture, log, shown, buttons };
}

// One farm needs no buttons, two to five get the two arrows, and from six on the name becomes a
// third button that opens the list.
it.each([
  [1, 0],
  [2, 2],
  [5, 2],
  [6, 3],
])('offers with %i farms %i ways to another', async (count, expected) => {
  const ids = Array.from({ length: count }, (_, index) => index + 1);
  const { shown, buttons } = await open(FarmSelectorComponent, ids, 1);
  expect(shown()).toBe('1');
  expect(buttons()).toBe(expected);
});

it('goes round by the farms’ numbers, one farm for each tap', async () => {
  const { fixture, log, shown } = await open(FarmSelectorComponent, [30, 10, 20], 20);
  // The first tap isn't awaited, so the second comes while the first step may still be saving.
  // From 20 the steps must lead to 30 and then round to 10; if both started from 20, the log would
  // say 30 twice.
  void tap(fixture, 'Next farm');
  await tap(fixture, 'Next farm');
  await vi.waitFor(() => expect(shown()).toBe('10'));
  await tap(fixture, 'Previous farm');
  await vi.waitFor(() => expect(shown()).toBe('30'));
  expect(log.filter((line) => line.startsWith('now'))).toEqual(['now 30', 'now 10', 'now 30']);
});

// With no current farm, the sorted list 10, 20, 30 is entered at its first farm going forward and
// at its last going back.
it.each([
  ['Next farm', 'now 10'],
  ['Previous farm', 'now 30'],
])('%s, from a farm that is gone', async (name, expected) => {
  const { fixture, log } = await open(FarmSelectorComponent, [30, 10, 20]);
  await tap(fixture, name);
  expect(log.at(-1)).toBe(expected);
});

it('tells of a farm chosen from the list once it is saved and the list closed', async () => {
  const { fixture, log } = await open(FarmSelectorPage, [30, 10, 20], 20);
  const rows = [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[role=radio]')];
  expect(rows.map((row) => [row.textContent.trim(), row.ariaChecked])).toEqual([
    ['10', 'false'],
    ['20', 'true'],
    ['30', 'false'],
  ]);
  rows[2].click();
  await fixture.whenStable();
  // The order matters: whoever hears the event finds the farm already saved and the list closed.
  expect(log).toEqual(['saved 30', 'left', 'now 30']);
});
