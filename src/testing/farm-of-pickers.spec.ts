/*
 * Opens a form on one farm, lets a new sign-in replace that farm by another, and then opens each
 * picker over the form. Each load that a picker makes has to name the form's farm, 100, and not
 * the current one, 200.
 */
import { TestBed } from '@angular/core/testing';

import { NavigationService } from '@/navigation/navigation.service';
import { type WayTo, wayTo } from '@/navigation/way-to';
import { AddFeedPage } from '@/pages/feeds/add-feed.page';
import { AddDiseasePage } from '@/pages/pickers/add-disease.page';
import { AddDrugPage } from '@/pages/pickers/add-drug.page';
import { MobNamePage } from '@/pages/pickers/mob-name.page';
import { FeedSelectProductPage } from '@/pages/pickers/select-product.pages';
import { AddTreatmentPage } from '@/pages/treatments/add-treatment.page';
import { FarmService } from '@/server/farm-data/farm.service';

import { providePages, startTestApp } from './pages';
import { emptyDevice, signIn } from './signed-in';
import { treated } from './treatments';

const forms = { AddFeedPage: { AddFeedPage }, AddTreatmentPage: { AddTreatmentPage } };
const pickers = {
  AddDiseasePage: { AddDiseasePage },
  AddDrugPage: { AddDrugPage },
  FeedSelectProductPage: { FeedSelectProductPage },
  MobNamePage: { MobNamePage },
};

it.each<[what: string, form: WayTo]>([
  ['a new feed', wayTo('AddFeedPage', {})],
  ['a treatment', wayTo('AddTreatmentPage', { treatment: treated('42') })],
])(
  'whoever picks something for %s has its farm’s lists, though a download has dropped that',
  async (_, form) => {
    await emptyDevice();
    // Has to come before the app starts, as a test bed takes no more providers once it has been
    // used.
    TestBed.configureTestingModule({ providers: [providePages({ ...forms, ...pickers })] });
    await signIn();
    const fixture = await startTestApp();
    const navigation = TestBed.inject(NavigationService);
    const farmService = TestBed.inject(FarmService);
    await navigation.push(...form);
    await fixture.whenStable();
    await signIn([{ id: 200 }]);
    await farmService.updateCurrentFarm();
    // Makes sure the switch has happened; otherwise the check of the pickers below would prove
    // nothing.
    expect((await farmService.loadCurrentFarmSummary())?.id).toBe(200);

    for (const picker of Object.keys(pickers) as (keyof typeof pickers)[]) {
      const load = vi.spyOn(farmService, 'load');
      void navigation.ask(picker, {} as never);
      await vi.waitUntil(() => load.mock.calls.length);
      await fixture.whenStable();
      // The set folds equal farms into one, so a single load without a farm adds undefined and
      // fails. The picker's name is there for the failure message.
      expect([picker, new Set(load.mock.calls.map(([, selection]) => selection?.ofFarm))]).toEqual([
        picker,
        new Set([100]),
      ]);
      load.mockRestore();
      // Goes back to the form, so the next picker opens from there too.
      await navigation.getActiveNavController().pop();
    }
  },
);
