/*
 * Tests the page for the monthly milking checks against a fake server and a real MhcService, with
 * navigation, spinner and alerts stubbed out. Most tests open the Claws check, enter a failure and
 * then disturb the saving: another change, a refusal, a storage error, a closed page or a left
 * app. They then read the month again through the service, so what they judge is what was stored
 * and not what the page holds.
 */
import { TestBed } from '@angular/core/testing';

import { formatDate } from '@/core/dates/format';
import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { MhcService } from '@/features/mhc/mhc.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type MhcCheck, type MhcCheckType } from '@/records/mhc-month-data';
import { type FakeServer } from '@/testing/fake-server';
import { button, field, tap, type } from '@/testing/fields';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { MhcChecksPage } from './mhc-checks.page';

/**
 * Stands in for each asynchronous call whose effect does not matter here.
 */
const done = async () => undefined;
const note = 'What did you find';
let server: FakeServer;

// Signing in comes last, because TestBed takes no further providers once something has been
// injected from it.
beforeEach(async () => {
  server = await emptyDevice();
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationStack, useValue: { pageOpened: done, pageClosed: done, close: done } },
      { provide: SpinnerService, useValue: { showSpinnerSendingChanges: done, dismissSpinner: done } },
      { provide: AlertService, useValue: { alert: done } },
    ],
  });
  await signIn();
});

/**
 * Reports the document first as visible and then as hidden, so the last event is the one of an app
 * being left.
 */
function leaveApp() {
  for (const isHidden of [false, true]) {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden);
    document.dispatchEvent(new Event('visibilitychange'));
  }
}

/** A check of this month. */
async function open(checkIndex: number, title: string) {
  const mhcService = TestBed.inject(MhcService);
  // The first month of the season list is the current one; the last test relies on this when it
  // formats today's date.
  const [currentMonth] = await mhcService.loadSeasonMonths();
  // Loads the month anew at each call, so a result never comes from an earlier read.
  const find = async (wanted: MhcCheckType) => {
    const { content } = await mhcService.loadMhcMonthData(currentMonth.monthData);
    return content.checks.find(({ type }) => type === wanted)!;
  };
  const fixture = TestBed.createComponent(MhcChecksPage);
  fixture.componentRef.setInput('checkIndex', checkIndex);
  fixture.componentRef.setInput('currentMonth', currentMonth);
  const shows = (title: string) =>
    vi.waitFor(() => expect(fixture.nativeElement.textContent).toContain(title));
  // The checks load asynchronously, so the title is awaited before a test may type.
  await shows(title);
  // Saves past the page, as a change made elsewhere would. seen names the month's data as it was
  // at opening.
  const save = (check: MhcCheck) => mhcService.saveCheck({ check, seen: [currentMonth.monthData] });
  return { fixture, mhcService, find, save, shows };
}

/** Found to be in need of repair. */
async function failClaws() {
  // The index counts from 0 and the title from 1. The note is typed but Next is not tapped, so
  // each test decides what sets off the saving.
  const opened = await open(1, '2. Claws');
  await tap(opened.fixture, 'Fail');
  await type(opened.fixture, note, 'Blocked');
  return opened;
}

it('keeps what is entered while the month is changed elsewhere, and saves both', async () => {
  const { fixture, find, save, shows } = await failClaws();
  // Changes a different check of the same month while the note on Claws is still unsaved.
  await save({ ...(await find('FILTER')), status: 'COMPLETE' });
  await fixture.whenStable();
  expect(field(fixture, note)?.value).toBe('Blocked');
  // Two taps without a wait between them must move on by one check only, from 2 to 3.
  const next = button(fixture, 'Next');
  next.click();
  next.click();
  await shows('3. Pulsator Airline');
  expect(await find('CLAWS')).toMatchObject({ status: 'COMPLETE_WITH_ISSUES', reason: 'Blocked' });
  expect(await find('FILTER')).toMatchObject({ status: 'COMPLETE' });
  // The second tap may still be saving.
  await vi.waitFor(() => expect((fixture.nativeElement as HTMLElement).matches('.held')).toBe(false));
});

it('goes on when the server refuses the month, which stays stored', async () => {
  const { fixture, find, shows } = await failClaws();
  // The request is answered, but the payload marks the post as unsuccessful.
  server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
  await tap(fixture, 'Next');
  await shows('3. Pulsator Airline');
  expect(await find('CLAWS')).toMatchObject({ reason: 'Blocked' });
});

it('shows a later answer of somebody else, and saves nothing over it that nobody entered', async () => {
  const { fixture, find, save, shows } = await failClaws();
  const answerElsewhere = async (reason: string) => {
    const claws = { ...(await find('CLAWS')), reason };
    // The server may still refuse the post, which must not end the test: what counts is that the
    // answer is stored, as the note shown later proves.
    await save(claws).catch(() => undefined);
  };
  const showsNote = (text: string) => vi.waitFor(() => expect(field(fixture, note)?.value).toBe(text));
  server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
  await tap(fixture, 'Next');
  await shows('3. Pulsator Airline');
  await answerElsewhere('Cleaned');
  await fixture.whenStable();
  await tap(fixture, 'Prev');
  await shows('2. Claws');
  await showsNote('Cleaned');

  // The text is changed and then put back, so the field equals what is stored and nothing counts
  // as entered. The answer that comes next from elsewhere must therefore replace it, and Next must
  // not write the old text back.
  await type(fixture, note, 'Cleaned twice');
  await type(fixture, note, 'Cleaned');
  await answerElsewhere('Replaced');
  await showsNote('Replaced');
  await tap(fixture, 'Next');
  await shows('3. Pulsator Airline');
  expect(await find('CLAWS')).toMatchObject({ reason: 'Replaced' });
});

it('stays on a check that the phone could not keep', async () => {
  const { fixture, find, mhcService, shows } = await failClaws();
  // Only the first call fails; the next one reaches the real method, so the second tap can
  // succeed.
  const save = vi.spyOn(mhcService, 'saveCheck').mockRejectedValueOnce(new AppError());
  await tap(fixture, 'Next');
  await vi.waitFor(() => expect(save).toHaveBeenCalled());
  // Gives the page time to move on wrongly before the note is checked.
  await fixture.whenStable();
  expect(field(fixture, note)?.value).toBe('Blocked');
  await tap(fixture, 'Next');
  await shows('3. Pulsator Airline');
  expect(await find('CLAWS')).toMatchObject({ reason: 'Blocked' });
});

it('saves what is entered and makes way for a reminder, unless the phone could not keep it', async () => {
  const { fixture, find, mhcService } = await failClaws();
  const page = fixture.componentInstance;
  const leave = vi.spyOn(page, 'leave');
  vi.spyOn(mhcService, 'saveCheck').mockRejectedValueOnce(new AppError());
  // Array items are evaluated from left to right, so the calls are counted after leaveSaved has
  // finished. The first attempt fails and must not leave; the second saves and leaves once.
  expect([await page.leaveSaved(), leave.mock.calls.length]).toEqual([false, 0]);
  expect([await page.leaveSaved(), leave.mock.calls.length]).toEqual([true, 1]);
  expect(await find('CLAWS')).toMatchObject({ reason: 'Blocked' });
});

it('may be closed by a reminder while the server still has to answer', async () => {
  const { fixture, find } = await failClaws();
  // Keeps the post unanswered until it is released, which fixes the moment at which the page is
  // destroyed.
  const sending = server.hold('/v2/Feed/Post');
  // Started without awaiting, as it cannot finish while the server is held. The brackets reach a
  // member that is not public.
  const moving = fixture.componentInstance['move'](1);
  await sending.arrived;
  fixture.destroy();
  sending.release();
  await moving;
  expect(await find('CLAWS')).toMatchObject({ reason: 'Blocked' });
});

// The first save carries 7 as Wash End. While it is under way the 7 moves to Recycle, and the
// second save must both add the new value and clear the old one.
it('moves a reading to another field while the server still has to answer', async () => {
  const { fixture, find, shows } = await open(13, '14. Vat Wash');
  await type(fixture, 'Wash End', '7');
  const slow = server.hold('/v2/Feed/Post');
  leaveApp();
  // Makes sure that the first save is on its way before the fields change.
  await slow.arrived;
  await type(fixture, 'Wash End', '');
  await type(fixture, 'Recycle', '7');
  slow.release();
  await tap(fixture, 'Next');
  await shows('15. Plant Wash');
  expect(await find('VAT_WASH')).toMatchObject({ washEndTemp: '', recycleWashTime: '7' });
});

// 82.55 is one character more than the field takes and 82.5 fits. Until it is mended, neither Next
// nor leaveSaved may let go of the check, and the text stays as typed.
it('stays on a check until a reading that is too long is mended', async () => {
  const { fixture, find, shows } = await open(13, '14. Vat Wash');
  await type(fixture, 'Wash Start', '82.55');
  await tap(fixture, 'Next');
  expect(await fixture.componentInstance.leaveSaved()).toBe(false);
  await shows('14. Vat Wash');
  expect(field(fixture, 'Wash Start')?.value).toBe('82.55');
  await type(fixture, 'Wash Start', '82.5');
  await tap(fixture, 'Next');
  await shows('15. Plant Wash');
  // The next check has a Wash Start field too, which must be empty and not carry over 82.5.
  expect(field(fixture, 'Wash Start')?.value).toBe('');
  expect(await find('VAT_WASH')).toMatchObject({ washStartTemp: '82.5' });
});

it('saves what is entered when the app is left', async () => {
  const { find } = await failClaws();
  leaveApp();
  // Leaving gives the test no promise to await, so the stored month is read until the note turns
  // up.
  await vi.waitFor(async () => expect(await find('CLAWS')).toMatchObject({ reason: 'Blocked' }));
});

it('saves what is entered when another farm has just become the current one', async () => {
  const { fixture, find, shows } = await failClaws();
  // The month was opened for the earlier farm, and the entry must still reach that month.
  TestBed.inject(EventService).publish('farmSelector:selected', { id: 200 });
  await tap(fixture, 'Next');
  await shows('3. Pulsator Airline');
  expect(await find('CLAWS')).toMatchObject({ reason: 'Blocked' });
});

it('says of which month and farm its checks are, whichever farm is chosen meanwhile', async () => {
  const { fixture } = await failClaws();
  const month = formatDate(Date.now(), 'MMMM YYYY');
  // Compares the whole label, here the month in words followed by 100 for the farm.
  expect(fixture.nativeElement.querySelector('.about').textContent.trim()).toBe(`${month} 100`);
});
