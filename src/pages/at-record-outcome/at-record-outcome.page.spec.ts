/*
 * Checks the date that the outcome page proposes, against a real farm store on an empty device. A
 * first treatment leads to a proposal; then a date is picked by hand and a second treatment is
 * stored, which must not push the picked date aside.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { NavigationStack } from '@/navigation/navigation-stack';
import { FarmService } from '@/server/farm-data/farm.service';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { halfDay, halfDayText, treated } from '@/testing/treatments';

import { ATRecordOutcomePage } from './at-record-outcome.page';

/**
 * The day doubles as the GUID, so treatments from two days are stored as two records and the
 * second doesn't replace the first.
 */
const withheldFrom = (day: string) =>
  treated('7', { externalGUID: day, status: 'Withholding', lastTreatmentDate: halfDay(day) });

it('proposes the day from which a cow was clear, but never in the place of one that was picked', async () => {
  await emptyDevice();
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationStack, useValue: { pageOpened: () => undefined, pageClosed: () => undefined } },
    ],
  });
  await signIn();
  const treatment = withheldFrom('3 Jun AM');
  // A copy is stored, so that the store and the page's input don't share one object.
  const store = (another: typeof treatment) =>
    TestBed.inject(FarmService).saveAndSubmitTreatmentBatch([structuredClone(another)]);
  await store(treatment);
  const fixture = TestBed.createComponent(ATRecordOutcomePage);
  fixture.componentRef.setInput('treatment', treatment);
  const date = () =>
    fixture.debugElement.query(By.directive(DateAmPmDisplayComponent))
      .componentInstance as DateAmPmDisplayComponent;
  const shown = () => halfDayText(date().dateValue());
  await fixture.whenStable();
  // Last treated on 3 Jun AM, the cow is proposed for 5 Jun AM, two days later. The wait is needed
  // because the stored treatments are loaded asynchronously.
  await vi.waitFor(() => expect(shown()).toBe('5 Jun AM'));

  // Stands in for the user picking a day other than the proposed one.
  date().dateUpdated.emit(halfDay('4 Jun AM'));
  await store(withheldFrom('8 Jun AM'));
  await fixture.whenStable();
  expect(shown()).toBe('4 Jun AM');
});
