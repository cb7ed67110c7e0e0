import { TestBed } from '@angular/core/testing';

import { addDays, dayOf } from '@/core/dates/time';
import { MhcService } from '@/features/mhc/mhc.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { FarmService } from '@/server/farm-data/farm.service';
import { button } from '@/testing/fields';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { MhcMonthSummaryPage } from './mhc-month-summary.page';

const done = async () => undefined;

async function openMonth(ago: number) {
  const server = await emptyDevice();
  const close = vi.fn(done);
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationStack, useValue: { pageOpened: done, pageClosed: done, close } },
      { provide: SpinnerService, useValue: { showSpinnerSendingChanges: done, dismissSpinner: done } },
    ],
  });
  await signIn([{ id: 100 }, { id: 200, accessStartDate: addDays(dayOf(Date.now()), -35) }]);
  const mhcService = TestBed.inject(MhcService);
  const currentMonth = (await mhcService.loadSeasonMonths())[ago];
  const fixture = TestBed.createComponent(MhcMonthSummaryPage);
  fixture.componentRef.setInput('currentMonth', currentMonth);
  const dryOff = () => button(fixture, 'Hygiene suspended due to dry off');
  await vi.waitFor(() => expect(dryOff()).toBeTruthy());
  return { close, currentMonth, dryOff, fixture, mhcService, server };
}

it('shows at once that the herd is dried off, and saves two quick taps one after the other', async () => {
  const { currentMonth, dryOff, fixture, mhcService, server } = await openMonth(0);
  const slow = server.hold('/v2/Feed/Post');
  dryOff().click();
  await slow.arrived;
  await fixture.whenStable();
  expect(dryOff().ariaPressed).toBe('true');
  dryOff().click();
  slow.release();
  await vi.waitFor(async () => {
    const { status } = await mhcService.loadMhcMonthData(currentMonth.monthData);
    expect(status).toBe('SUBMITTED_VIA_APP');
  });
});

it('closes when the month is from before somebody’s access to the other farm', async () => {
  const { close, fixture } = await openMonth(3);
  await TestBed.inject(FarmService).selectFarmById(200);
  await vi.waitFor(() => expect(close).toHaveBeenCalledWith(fixture.componentInstance));
});
