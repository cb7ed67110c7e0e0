/*
 * Checks what pages and forms show when the clock moves on while they are open, as with a phone
 * that slept in a pocket. One sample app serves all the tests and reads its time from the variable
 * `time`. A test therefore sets `time` first and then awaits `phone.wake()`, after which the open
 * screens are read. Since app and clock are shared, each test sets its own start and closes the
 * screens it opened.
 */
import { inject, Injector } from '@angular/core';

import { formatDate } from '@/core/dates/format';
import { type Moment, nowAt } from '@/core/dates/time';
import { feedForm } from '@/features/feeds/feed-form';
import { completeTreatment } from '@/features/treatments/treatment-actions';
import { type DayChoice } from '@/navigation/modals';
import { type WayTo } from '@/navigation/way-to';
import { AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { getAnimalIdToEstimatedRtvMap } from '@/records/herd-treatments/return-to-vat';
import { ProductLine } from '@/records/land/lines';
import { Paddock } from '@/records/paddock';
import { pageTable } from '@/shell/page-table';

import { pageSamples } from './development/page-samples';
import { farmTime } from './farm-time';
import { startSampleApp, type TestApp } from './season/test-app';
import { treated } from './treatments';

let phone: TestApp;
let time: Moment;

beforeAll(async () => {
  // Set before the app starts, since the app gets a function that reads this variable.
  time = farmTime('2026-10-13 16:30');
  phone = await startSampleApp(() => time);
});
afterAll(() => phone.end());

const dose = { treatmentItemName: 'Cow 87', doseButtonText: '2nd Dose' };
const question = { showDate: true, dateString: '2026-10-13', selectedAmPm: 'pm', maxDate: '2026-10-13' };
const spray = Object.assign(new AgrichemicalApplicationV2(10234), {
  products: [new ProductLine({ productExternalGUID: 'glyphosate', amount: 2, unit: 'Litres' })],
});

// Each row has a page, its parameters and three expected texts: the date proposed on the 13th, the
// one shown the next morning, and the latest day that the date question allows. That last one is
// 14 Nov where a date may lie a month ahead and 14 Oct where it may not lie in the future. A
// fourth text is given only where the half-day after the choice differs from that of the morning.
it.each<[string, object, string[], string?]>([
  ['AddTreatmentPage', {}, ['13/10/2026 PM', '14/10/2026 AM', '14 Nov']],
  ['AddDrenchPage', {}, ['13/10/2026 PM', '14/10/2026 AM', '14 Nov']],
  ['AddDryCowTreatmentPage', {}, ['13/10/2026 PM', '14/10/2026 AM', '14 Nov']],
  ['AddTeatSalveTreatmentPage', {}, ['13/10/2026 PM', '14/10/2026 AM', '14 Nov']],
  ['AddVaccinePage', {}, ['13/10/2026 PM', '14/10/2026 AM', '14 Nov']],
  ['AddSickAndDiseasedPage', {}, ['13/10/2026', '14/10/2026', '14 Oct']],
  ['AddAgrichemicalV2Page', { startsFrom: spray }, ['13/10/2026 PM', '14/10/2026 AM', '14 Nov']],
  ['AddFertiliserPage', {}, ['13/10/2026', '14/10/2026', '14 Nov']],
  ['AddFeedPage', {}, ['13/10/2026 PM', '14/10/2026 AM', '14 Nov']],
  ['AddPaddockNotePage', { paddock: new Paddock(10234) }, ['13/10/2026', '14/10/2026', '14 Nov']],
  ['UpsertDoseModalPage', dose, ['13/10/2026 PM', '14/10/2026 AM', '14 Oct'], '12/10/2026 PM'],
  ['ConfirmModalPage', question, ['13/10/2026 PM', '14/10/2026 AM', '14 Oct']],
  ['UpdateFepActionStatusModalPage', { fepActionName: 'Fence' }, ['13/10/2026', '14/10/2026', '14 Oct']],
])('%s follows the clock in a pocket until a date is chosen', async (page, params, expected, chosen) => {
  // The row before left the clock at noon on the 14th, so it is set back.
  time = farmTime('2026-10-13 16:30');
  await phone.wake();
  const screen = await phone.open([page, params] as unknown as WayTo);
  // Joins the date and the selected half of the day, as in "13/10/2026 PM". Pages without a
  // half-day give the date alone.
  const read = () => {
    const parts = screen.element.querySelectorAll(
      'app-date-box .date, app-date-ampm-display .on, [aria-label^=When] .on',
    );
    return [...parts].map((it) => it.textContent.trim()).join(' ');
  };
  const proposed = read();
  time = farmTime('2026-10-14 07:00');
  await phone.wake();
  const followed = read();

  let latest: Moment | undefined;
  // Stands in for the person at the date question: notes the limit the page passed along, then
  // picks 12 October.
  phone.answers = (_, params) => {
    latest = (params as DayChoice).maxTime;
    return { choice: 'Confirm', selectedTimestamp: farmTime('2026-10-12') };
  };
  screen.element.querySelector<HTMLElement>('app-date-box button')!.click();
  await phone.settle();
  // Time passes once more, now with a chosen date, which must not follow the clock.
  time = farmTime('2026-10-14 12:00');
  await phone.wake();
  expect([proposed, followed, formatDate(latest, 'D MMM')]).toEqual(expected);
  // Only the first "14" is replaced, which is the day: "14/10/2026 AM" becomes "12/10/2026 AM".
  expect(read()).toBe(chosen ?? followed.replace('14', '12'));
  screen.close();
});

// With one dose in all, the given one is the last and its half-day is proposed. With two, one is
// still to come, and no date is shown at first.
it.each([
  ['after its last dose, keeps the half-day of that', 1, '13/10/2026 PM'],
  ['while a dose is planned, asks whether it was given then', 2, ''],
])('the question for the end of a treatment, left open overnight %s', async (_, numberOfDoses, expected) => {
  time = farmTime('2026-10-13 16:30');
  await phone.wake();
  const { halfDay } = nowAt(time);
  const given = { externalGUID: 'dose', active: true, administeredDate: halfDay };
  const treatment = treated('7', {
    ...{ treatmentStartDate: halfDay, treatmentInterval: '12 hr', numberOfDoses, treatmentDoses: [given] },
  });
  // The question is made up on the 13th and the clock moves a full day only once it is open, so a
  // date taken from the clock would show as the 14th.
  const [page, params] = completeTreatment.asks!(
    [treatment],
    nowAt(time),
    getAnimalIdToEstimatedRtvMap([], nowAt(time)),
  );
  const dialog = await phone.open([page, params] as unknown as WayTo);
  time = farmTime('2026-10-14 16:30');
  await phone.wake();
  const shown = dialog.element.querySelectorAll('app-date-box .date, app-date-ampm-display .on');
  expect([...shown].map((it) => it.textContent.trim()).join(' ')).toBe(expected);
  dialog.close();
});

it('a date stays as it was shown when the part of the day is chosen', async () => {
  time = farmTime('2026-10-13 16:30');
  await phone.wake();
  const draft = phone.openForm(feedForm);
  // Only the part of the day is answered. The date was merely proposed, yet it has to stay at the
  // 13th when the clock reaches the 14th.
  draft.fields.feedingDuration = 'All Day';
  time = farmTime('2026-10-14 07:00');
  await phone.wake();
  const { appliedDate, feedingDuration } = draft.answers();
  expect([formatDate(appliedDate, 'D MMM'), feedingDuration]).toEqual(['13 Oct', 'All Day']);
});

it('each page that lay open over midnight shows what it does when it is opened then', async () => {
  time = farmTime('2026-10-14 23:50');
  await phone.wake();
  // Looking up the injector works only in an injection context, which `phone.run` provides.
  const samples: Partial<Record<string, () => unknown>> = pageSamples(phone.run(() => inject(Injector)));
  const left = [];
  for (const name of Object.keys(pageTable)) {
    const way = [name, (await samples[name]?.()) ?? {}] as unknown as WayTo;
    left.push({ way, screen: await phone.open(way) });
  }
  // Kept as strings, because the elements themselves change after midnight.
  const textsBefore = left.map(({ screen }) => screen.element.textContent);
  time = farmTime('2026-10-15 00:10');
  await phone.wake();
  for (const { way, screen } of left) {
    const afresh = await phone.open(way);
    // Pages may still be loading, so the comparison is repeated until both texts agree or the wait
    // runs out. The page name in the message tells which one failed.
    await vi.waitFor(async () => {
      await phone.settle();
      expect(screen.element.textContent, way[0]).toBe(afresh.element.textContent);
    });
    afresh.close();
  }
  const changed = left.filter(({ screen }, index) => screen.element.textContent !== textsBefore[index]);
  // Guards against a test that passes because no page reacted to midnight at all.
  expect(changed.length).toBeGreaterThan(10);
  for (const { screen } of left) screen.close();
}, 60_000);
