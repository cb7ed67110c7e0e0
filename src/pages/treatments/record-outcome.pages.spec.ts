/*
 * Checks which date the outcome page for a treated cow offers, using a stored treatment and the
 * date component that is really rendered. Each test opens the page through one helper, which
 * prepares the device, signs in, stores the treatment and then creates the page. The tests read
 * the dates from the date component, not from the page's own fields.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { addDays, morningOf } from '@/core/dates/time';
import { NavigationStack } from '@/navigation/navigation-stack';
import { asNew } from '@/records/merge/edit';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { halfDay, halfDayText, treated } from '@/testing/treatments';

import { ATRecordOutcomePage } from './record-outcome.pages';

/**
 * The day doubles as the externalGUID, so two different days give two separate records for the
 * same '7'.
 */
const withheldFrom = (day: string) =>
  treated('7', { externalGUID: day, status: 'Withholding', lastTreatmentDate: halfDay(day) });

/**
 * Stores a deep copy, so that saving cannot alter the object that the test also passes to the
 * page.
 */
const store = (another: AnimalTreatment) =>
  TestBed.inject(FarmService).saveUnlessRefused('animalTreatments', [asNew(structuredClone(another))]);

/**
 * The order matters: TestBed takes no more providers once something has been injected, and the
 * treatment is stored before the page exists so that its first load can find it.
 */
async function open(treatment: AnimalTreatment) {
  await emptyDevice();
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationStack, useValue: { pageOpened: () => undefined, pageClosed: () => undefined } },
    ],
  });
  await signIn();
  await store(treatment);
  const fixture = TestBed.createComponent(ATRecordOutcomePage);
  fixture.componentRef.setInput('treatment', treatment);
  await fixture.whenStable();
  const { componentInstance } = fixture.debugElement.query(By.directive(DateAmPmDisplayComponent));
  return { fixture, date: componentInstance as DateAmPmDisplayComponent };
}

it('proposes the day from which a cow was clear, but never in the place of one that was picked', async () => {
  const { fixture, date } = await open(withheldFrom('3 Jun AM'));
  const shown = () => halfDayText(date.value());
  // Waits, because the page shows this morning until the loaded treatments yield a proposal. Here
  // a last treatment on 3 Jun AM gives 5 Jun AM.
  await vi.waitFor(() => expect(shown()).toBe('5 Jun AM'));

  // Stands for the user picking a date. The record stored next would give a later proposal, yet 4
  // Jun AM has to stay.
  date.valueChange.emit(halfDay('4 Jun AM'));
  await store(withheldFrom('8 Jun AM'));
  await fixture.whenStable();
  expect(shown()).toBe('4 Jun AM');
});

// With a start three days ahead, both the earliest and the proposed date must still be today, or
// the user could not record an outcome now.
it('lets today be picked for a cow who was to be treated later', async () => {
  const today = morningOf(Date.now());
  const { date } = await open(treated('7', { treatmentStartDate: addDays(today, 3) }));
  expect([date.minDate(), date.value()]).toEqual([today, today]);
});
