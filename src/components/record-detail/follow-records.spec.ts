/*
 * Tests `followRecords` inside a running test app, with a small detail page that prints everything
 * it follows as one line of text. The tests store treatments or paddocks, push that page with a
 * group of treatments, and wait until the line reads as expected. Saving and loading are
 * asynchronous, so most expectations poll with `vi.waitFor`. The setup leaves the list page as the
 * root and three treatments stored, and the counts in the tests start from there.
 */
import { Component, computed, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { asNew } from '@/records/merge/edit';
import { asOwn } from '@/records/merge/two-treatments';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { Paddock } from '@/records/paddock';
import { kindOf } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { RecordStore } from '@/server/farm-data/record-store';
import { providePages, startTestApp } from '@/testing/pages';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { treated } from '@/testing/treatments';

import { followRecords } from './follow-records';

@Component({ selector: 'page-list', template: 'list' })
class ListPage extends Page {}
@Component({ selector: 'page-form', template: 'form' })
class FormPage extends Page {}

@Component({ template: '{{ says() }}' })
class DetailPage extends Page {
  readonly treatmentGroup = input.required<AnimalTreatment[]>();
  /**
   * Has to run while the page is constructed, because `followRecords` injects services. The input
   * is handed over unread, since a required input has no value yet at this point.
   */
  readonly followed = followRecords(this, 'animalTreatments', this.treatmentGroup, 'allPaddocks');
  /**
   * Gives, for example, "7 Treating; 3 on the farm; Creek,River". Until the farm is loaded, the
   * count and the paddocks read "undefined", so an expected text with a number can't match too
   * early.
   */
  readonly says = computed(() => {
    const { records, farm } = this.followed();
    const shown = records.map(({ animalKestrow, status }) => `${animalKestrow.animal?.animalCode} ${status}`);
    const paddocks = farm?.allPaddocks.map(({ name }) => name);
    return `${shown.join(', ')}; ${farm?.animalTreatments.length} on the farm; ${paddocks}`;
  });
}

let navigation: NavigationService;
const stack = () => navigation.getActiveNavController();
/**
 * The last child of `ion-nav` is the page on top of the stack.
 */
const shown = () => document.querySelector('ion-nav > :last-child')?.textContent;
/**
 * Works on clones, so the objects that a test passes in stay as they were.
 */
const save = async (...treatments: AnimalTreatment[]) => {
  await TestBed.inject(FarmService).saveUnlessRefused(
    'animalTreatments',
    structuredClone(treatments).map(asNew),
  );
};

beforeEach(async () => {
  await emptyDevice();
  TestBed.configureTestingModule({
    providers: providePages({
      AnimalTreatmentsListPage: { AnimalTreatmentsListPage: ListPage },
      AddTreatmentPage: { AddTreatmentPage: FormPage },
      TreatmentDetailPage: { TreatmentDetailPage: DetailPage },
    }),
  });
  await signIn([{ id: 100 }, { id: 200 }]);
  await startTestApp();
  navigation = TestBed.inject(NavigationService);
  await navigation.setRoot('AnimalTreatmentsListPage');
  await save(treated('7'), treated('8'), treated('9'));
});

it('shows its own records as they are stored, whatever happens to others or to the current farm', async () => {
  // The page gets an outdated status for 8, and its records in the order 8, 7. The stored status
  // must win, while the order stays that of the input.
  await navigation.push('TreatmentDetailPage', {
    treatmentGroup: [treated('8', { status: 'Old' }), treated('7')],
  });
  await vi.waitFor(() => expect(shown()).toBe('8 Treating, 7 Treating; 3 on the farm; '));
  await save(treated('9', { status: 'Sold' }), treated('7', { status: 'Withholding' }));
  await vi.waitFor(() => expect(shown()).toBe('8 Treating, 7 Withholding; 3 on the farm; '));
  // An inactive treatment leaves both the page and the farm's list, which goes from 3 to 2. The
  // page stays open, as 7 is left.
  await save(treated('8', { active: false }));
  await vi.waitFor(() => expect(shown()).toBe('7 Withholding; 2 on the farm; '));
  // The count would change if the page read the current farm instead of the farm of its records.
  await TestBed.inject(FarmService).selectFarmById(200);
  await vi.waitFor(() => expect(shown()).toBe('7 Withholding; 2 on the farm; '));
});

it('reads what is done only for a record that is done itself, and then the whole of it', async () => {
  const { farm } = treated('9').animalKestrow;
  const twiceNamed = { farm, animal: { animalCode: '9', birthId: 'ABCD-19-9' } };
  const done = treated('9', { status: 'Completed', animalKestrow: twiceNamed });
  const kind = kindOf('animalTreatments');
  // Four treatments, one of them completed. A page for 7 counts 3 without the completed one; a
  // page for the completed one counts all 4.
  const cows = [treated('7'), treated('8'), done, treated('10', { status: 'Sold' })];
  const downloaded = Object.fromEntries(cows.map((cow) => [cow.externalGUID, cow]));
  const store = TestBed.inject(RecordStore);
  await store.storeDownload(kind, 100, downloaded, 'FULL', store.newsCount());
  await navigation.push('TreatmentDetailPage', { treatmentGroup: [treated('7')] });
  await vi.waitFor(() => expect(shown()).toBe('7 Treating; 3 on the farm; '));
  await navigation.push('TreatmentDetailPage', { treatmentGroup: [done] });
  await vi.waitFor(() => expect(shown()).toBe('9 Completed; 4 on the farm; '));
});

it('goes along with a treatment that has become a record of its own, also when that is done', async () => {
  const sick = { outcome: 'Treatment Added' };
  const shownBefore = treated('7', sick);
  // Two stored treatments now belong to cow 7, and the page was opened with neither of them. It
  // has to follow `own`, although `first` is the one still open.
  const first = treated('7', { ...sick, drug: { name: 'Calcium' }, status: 'Withholding' });
  const own = asOwn({ ...shownBefore, status: 'Completed' });
  const store = TestBed.inject(RecordStore);
  const downloaded = { [first.externalGUID]: first, [own.externalGUID!]: own };
  await store.storeDownload(kindOf('animalTreatments'), 100, downloaded, 'FULL', store.newsCount());
  await navigation.push('TreatmentDetailPage', { treatmentGroup: [shownBefore] });
  await vi.waitFor(() => expect(shown()).toBe('7 Completed; 2 on the farm; '));
});

it('reads what else the farm of its records has', async () => {
  const farmService = TestBed.inject(FarmService);
  const save = (farm: number, name: string, active = true) =>
    farmService.saveAndSubmit({ paddocks: [asNew(Object.assign(new Paddock(farm), { name, active }))] });
  // Creek is inactive and still expected below. Hill must not appear, although its farm is the
  // current one: the paddocks come from the farm of the first treatment.
  await save(100, 'Creek', false);
  await save(200, 'Hill');
  await farmService.selectFarmById(200);
  await navigation.push('TreatmentDetailPage', { treatmentGroup: [treated('7')] });
  await vi.waitFor(() => expect(shown()).toBe('7 Treating; 3 on the farm; Creek'));
  await save(100, 'River');
  await vi.waitFor(() => expect(shown()).toBe('7 Treating; 3 on the farm; Creek,River'));
});

it('closes when none is left, but not from under another page', async () => {
  await navigation.push('TreatmentDetailPage', { treatmentGroup: [treated('7')] });
  await navigation.push('AddTreatmentPage');
  await save(treated('7', { active: false }));
  // That nothing closes can't be polled for, so a page closing wrongly gets 50 ms to do so. Three
  // pages remain: list, detail and form.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect([stack().length(), shown()]).toEqual([3, 'form']);
  // With the form gone, the empty detail page is on top and closes itself, which leaves just the
  // list.
  await navigation.pop();
  await vi.waitFor(() => expect(stack().length()).toBe(1));
});
