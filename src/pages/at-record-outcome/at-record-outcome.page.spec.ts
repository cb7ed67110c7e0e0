import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { type HalfDay } from '@/core/dates/time';
import { TreatmentService } from '@/features/treatments/treatment.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { emptyDevice } from '@/testing/signed-in';
import { halfDay, halfDayText, treated } from '@/testing/treatments';

import { ATRecordOutcomePage } from './at-record-outcome.page';

it('proposes a date, but never in the place of one that was picked', async () => {
  await emptyDevice();
  const proposed = Promise.withResolvers<HalfDay>();
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationStack, useValue: { pageOpened: () => undefined, pageClosed: () => undefined } },
      { provide: TreatmentService, useValue: { loadDefaultOtherOutcomeDate: () => proposed.promise } },
    ],
  });
  const fixture = TestBed.createComponent(ATRecordOutcomePage);
  fixture.componentRef.setInput('treatment', treated('7'));
  await fixture.whenStable();
  const date = fixture.debugElement.query(By.directive(DateAmPmDisplayComponent))
    .componentInstance as DateAmPmDisplayComponent;
  date.dateUpdated.emit(halfDay('4 Jun AM'));
  proposed.resolve(halfDay('8 Jun AM'));
  await fixture.whenStable();
  expect(halfDayText(date.dateValue())).toBe('4 Jun AM');
});
