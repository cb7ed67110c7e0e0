/*
 * Follows treated mobs where time or a second phone matters. The first test moves the page's clock
 * and restarts the app to let a withholding period run out. The second has two phones on one
 * server change the same record, one of them offline. Both poll the server, because records are
 * sent after the tap that made them.
 */
import { closeBrowser, openApp, openPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

const day = 24 * 3_600_000;

it('keeps the milk of cows that were dried off out of the vat until the day it is clear', async () => {
  const app = await openApp();
  const { answer, choose, fill, opened, press, row, sees, tab } = screensOf(app);
  await signIn(app);
  await app.goOffline();
  await press('Record');
  await press('Dry Cow Treatments');
  await fill('Group/Mob Name', 'Run-off mob');
  await press('Next');
  await choose('Internal Teat Sealant', 'Sealtight ITS');
  await fill('Milk Withholding Period (Days)', '2');
  await fill('Withholding - Once Calved (Milkings)', '8');
  await fill('Meat Withholding (Days)', '0');
  await press('Save');
  await opened('Run-off mob');
  await press('Complete Treatment');
  await answer('Complete');
  await sees('Withholding for 2 days');

  // Date.now() is the test's own clock, which isn't moved. This sets two days from today and the
  // later call four days from today, not six.
  await app.page.clock.setFixedTime(Date.now() + 2 * day);
  await app.restart();
  await tab('Recordings');
  for (const entry of ['Animals', 'Herd Treatments', 'Dry Cow Treatments']) await press(entry);
  await tab('Withholding');
  await row('Run-off mob').open();
  await sees('Withholding for 2 days');

  await app.page.clock.setFixedTime(Date.now() + 4 * day);
  await app.restart();
  await press(/Dry Cow Treatments to Mark as Clear.*Run-off mob/);
  await row('Run-off mob').swipe('Clear');
  await answer('Clear');
  await app.goOnline();
  const sent = () =>
    app.records.server
      .records('TORV_DRY_COW_TREATMENTS', 10234)
      .filter(({ mobName }) => mobName === 'Run-off mob');
  await vi.waitFor(() => expect(sent()).toMatchObject([{ status: 'Cleared' }]));
  const [{ lastTreatmentDate, clearedDate }] = sent();
  // Passes within 0.05 of a day, or 72 minutes. The milk counts as clear 2.5 days after the
  // treatment, not on day four, when Clear was tapped.
  expect((Number(clearedDate) - Number(lastTreatmentDate)) / day).toBeCloseTo(2.5, 1);
  await app.close();
});

it('treats a mob once, though one phone changes its record while another gives the dose', async () => {
  const app = await openApp();
  const aroha = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  const other = await openPhone(app.records);
  const tane = screensOf(other);
  await signIn(other, 'tane', 'gumboot');

  await aroha.press(/Vaccines to Administer/);
  // Only the first phone is offline, so its dose waits there while the second phone changes the
  // same record.
  await app.goOffline();
  await aroha.row('Yearlings').swipe('Give Dose & Return');
  await aroha.answer('Give Dose & Return');
  await aroha.tab('Returned');
  expect(await aroha.row('Yearlings').text()).toContain('Returned to Vat');

  await tane.press(/Vaccines to Administer/);
  await tane.row('Yearlings').open();
  await tane.press('EDIT');
  await tane.press('Next');
  await tane.press('Vet');
  await tane.press('Save');
  await tane.sees('Give Dose & Return');

  await app.goOnline();
  const sent = () =>
    app.records.server
      .records('TORV_VACCINE_TREATMENTS', 10234)
      .filter(({ mobName }) => mobName === 'Yearlings');
  // Exactly one record with exactly one dose: the empty object matches whatever the dose holds,
  // but the lengths must agree.
  await vi.waitFor(() => expect(sent()).toMatchObject([{ treatmentDoses: [{}] }]));
  // The second phone must come to show the dose as well, though it never gave it.
  await tane.press('Back');
  await tane.press('Back');
  await tane.tab('Timeline');
  await tane.press(/^Last Sync/);
  await tane.press(/^Vaccine\/Vit, Yearlings .* Returned to Vat/);
  await tane.sees('Returned to Vat:');
  expect([...app.faults, ...other.faults]).toEqual([]);
  await other.close();
  await app.close();
});
