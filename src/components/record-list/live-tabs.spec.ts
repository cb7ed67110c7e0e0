import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { readTab } from '@/testing/record-tabs';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { halfDay, treated } from '@/testing/treatments';

import { liveTabs } from './live-tabs';
import { section, tabOnDemand } from './record-tabs';

it('reads what is done only once somebody looks at it, and keeps it from then on', async () => {
  await emptyDevice();
  await signIn();
  const farmService = TestBed.inject(FarmService);
  const save = (...treatments: ReturnType<typeof treated>[]) =>
    farmService.saveUnlessRefused('animalTreatments', treatments.map(asNew));
  const back = { status: 'Completed', returnedToVATDate: halfDay('9 Jun AM') };
  await save(treated('7'), treated('8', back));

  const openTab = signal<string | undefined>(undefined);
  const tabs = TestBed.runInInjectionContext(() =>
    liveTabs(
      ['animalTreatments'],
      ([treatments]) =>
        ['Treating', 'Completed'].map((status) => {
          const cows = treatments.filter((cow) => cow.status === status);
          const row = (cow: AnimalTreatment) => ({ name: cow.animalKestrow.animal.animalCode! });
          return tabOnDemand(status, () => [section(status, cows, row)]);
        }),
      openTab,
      'Completed',
    ),
  );
  const shows = async (...told: string[][]) => {
    TestBed.tick();
    await vi.waitFor(() => expect(tabs()?.map((tab) => readTab(tab).slice(1))).toEqual(told));
  };
  await shows(['Treating', '7'], []);
  openTab.set('Completed');
  await shows(['Treating', '7'], ['Completed', '8']);
  openTab.set('Treating');
  await save(treated('7', back));
  await shows(['Treating'], ['Completed', '8', '7']);
});
