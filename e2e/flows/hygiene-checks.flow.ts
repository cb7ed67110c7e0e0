/*
 * Lets two phones fill in different checks of the same month and expects the server to end up with
 * both. One phone is offline and loses its app halfway, so its entries must first survive on the
 * phone and then be merged with what the other has sent meanwhile. Helpers that read the newest
 * stored month decide at the end whether anybody's work was lost.
 */
import type { MhcMonthData } from '../../src/records/mhc-month-data.ts';
import { closeBrowser, openApp, openPhone, smallPhone } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('keeps a month that two people fill in, one of them offline and with the app closed in the middle', async () => {
  const device = new FakePhone();
  const app = await openApp({ device, viewport: smallPhone });
  const aroha = screensOf(app);
  const openMonth = async ({ press, sees, tab }: typeof aroha) => {
    await tab('Recordings');
    await press('Structures');
    await press('Monthly Hygiene Check');
    await press('Perform Checks');
    await sees('Checks In Progress');
  };
  await signIn(app);
  await app.goOffline();
  await openMonth(aroha);
  await aroha.press(/^Plant Checks/);
  await aroha.press(/^1\. Liners/);
  await aroha.press('Fail');
  await aroha.fill('What did you find', 'Two liners split');
  await device.pause();
  // The phone gives an app a few seconds before it ends it.
  await vi.waitFor(() => expect([...device.preferences.values()].join()).toContain('Two liners split'));
  await app.restart();

  const other = await openPhone(app.records);
  const tane = screensOf(other);
  await signIn(other, 'tane', 'gumboot');
  await openMonth(tane);
  await tane.press(/^General Cleanliness/);
  await tane.press(/^21\. Surrounds/);
  await tane.press('Pass');
  await tane.fill('Comments', 'Grass is cut');
  await tane.press('Back');

  await openMonth(aroha);
  await aroha.press(/^Plant Checks/);
  await aroha.press(/^1\. Liners/);
  const note = app.page.getByLabel('What did you find');
  await vi.waitFor(async () => expect(await note.inputValue()).toBe('Two liners split'));
  // Check 1 was filled in before the restart and 21 belongs to the other phone, so the two never
  // touch the same check.
  for (let check = 2; check <= 20; check++) {
    await aroha.press('Next');
    // Waits for the next check to be on the screen, because collecting the inputs below does not
    // wait and could still find those of the check before.
    await aroha.sees(`${check}. `);
    // Milk has to cool first.
    if (check === 16) continue;
    const readings = await app.page.locator('app-reading input').all();
    for (const reading of readings) await reading.fill('82');
    // A check with readings gets 82 in each field and no press: the readings alone have to
    // complete it, as the vat wash shows later.
    if (!readings.length) await aroha.press('Pass');
  }
  await aroha.press('Back');
  await aroha.sees('You have changes in this month that have not been sent.');

  await app.goOnline();
  await app.page.getByText('You have changes').waitFor({ state: 'detached' });
  // Each phone sends once more what it misses in the month that the other has sent last.
  const sent = (wanted: string) => {
    const months = app.records.server.records('TORV_MHC_DATA', 10234) as unknown as MhcMonthData[];
    // The server may hold several months. Sorted by date with the latest first, the first one is
    // the month being filled in.
    const [{ content }] = months.toSorted((one, other) => other.mhcRecordPK.date - one.mhcRecordPK.date);
    return content.checks.find(({ type }) => type === wanted);
  };
  // The user must still be 504 after the other phone has sent the month, so merging may not sign
  // his check over to her.
  const hasHis = () =>
    expect(sent('SURROUNDS_TANKER_LOOP')).toMatchObject({ comments: 'Grass is cut', lastUpdatedUser: 504 });
  const hasHers = () => {
    expect(sent('LINERS')).toMatchObject({ status: 'COMPLETE_WITH_ISSUES', reason: 'Two liners split' });
    expect(sent('VAT_WASH')).toMatchObject({ status: 'COMPLETE', washEndTemp: '82' });
  };
  // Each phone syncs in turn, and his check has to be there after both. Hers is awaited only after
  // the second round, when her phone has synced too.
  for (const { press, tab } of [tane, aroha]) {
    await press('Back');
    await press('Back');
    await tab('Timeline');
    await press(/^Last Sync/);
    await vi.waitFor(hasHis);
  }
  await vi.waitFor(hasHers);
  // Asked once more, since the month that brought her checks could have pushed his out.
  hasHis();
  expect([...app.faults, ...other.faults]).toEqual([]);
  await other.close();
  await app.close();
});
