/*
 * Records a spraying offline with the app's time set to a morning, then moves the clock to either
 * side of the expected clear date and looks at the paddock list each time. Only after the record
 * shows as cleared does the phone reconnect, and the server's copy is compared with what was
 * entered.
 */
import { addHalfDays, morningOf } from '../../src/core/dates/time.ts';
import { closeBrowser, openApp } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('keeps stock off what was sprayed in the field until the half-day on which it is clear', async () => {
  const morning = morningOf(Date.now());
  // Three days of withholding are six half-days, and the limit lies one further. Sprayed on a
  // Monday morning, the paddocks are clear three and a half days later, on Thursday.
  const clearDate = addHalfDays(morning, 7);
  const app = await openApp({ now: new Date(morning) });
  const { choose, fill, opened, pick, press, row, sees, tab, tick } = screensOf(app);
  await signIn(app);
  await app.goOffline();
  await press('Record');
  await press('Agrichemical');
  await choose('Wind Speed & Direction');
  await press('6 - 10 km/h');
  await press('North West');
  await press('Continue');
  for (const name of ['Paddock 1', 'Paddock 2', 'Paddock 3']) await tick(name);
  await press('Next');
  await choose('Chemical');
  await fill('Search', 'gorse');
  await pick('Gorsebane');
  await fill('Amount', '12.5');
  await press('Add Another');
  await choose('Chemical', 'Salt and Vinegar');
  await fill('Amount', '250');
  await press('ml');
  await fill('Rate Applied (L/ha)', '2.5');
  await fill('Withholding (Days)', '3');
  await choose('Weed / Reason for Spraying', 'Gorse');
  await fill('Applied By', 'Sam');
  await press('Save');
  await opened('Gorsebane, Salt and Vinegar');
  await sees('Clear By: ');

  const isWithheld = async () => {
    await press('My Farm');
    await press('Paddocks');
    return (await row('Paddock 3').text()).includes('WITHHOLDING');
  };
  expect(await isWithheld()).toBe(true);
  // One millisecond before the limit the paddock is still withheld; at the limit itself it is
  // clear.
  for (const [time, expected] of [
    [clearDate - 1, true],
    [clearDate, false],
  ] as const) {
    // The time is set before the restart, so that the app starts with it.
    await app.page.clock.setFixedTime(time);
    await app.restart();
    expect(await isWithheld()).toBe(expected);
  }

  await press('Diary');
  await tab('Recordings');
  await press('Land');
  await press('Agrichemical');
  await row('Gorsebane, Salt and Vinegar').open();
  await sees('Cleared');
  await press('Back');
  await app.goOnline();
  const sent = () =>
    app.records.server
      .records('TORV_AGRICHEMICAL_APPLICATIONS_V2', 10234)
      .filter(({ appliedBy }) => appliedBy === 'Sam');
  await vi.waitFor(() => expect(sent()).toHaveLength(1), { timeout: 30_000 });
  // No unit was pressed for the first product, so its 'Litres' is what the form gives by itself,
  // while 'ml' was chosen for the second.
  expect(sent()[0]).toMatchObject({
    windSpeed: '5 - 10 km/hour',
    windDirection: 'North West',
    paddocks: Array(3).fill({ active: true }),
    products: [
      { amount: 12.5, unit: 'Litres' },
      { amount: 250, unit: 'ml' },
    ],
    plant: { name: 'Gorse' },
    withholdingPeriod: 3,
  });
  expect(app.faults).toEqual([]);
  await app.close();
});
