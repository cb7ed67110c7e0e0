/*
 * Records a grazing without a connection, moves the phone to the next day, repeats the record
 * there, and then compares what both became on the server.
 */
import { closeBrowser, openApp, smallPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('records in the field where a mob grazes, and the same the next day with a swipe and three taps', async () => {
  const app = await openApp({ viewport: smallPhone });
  const { choose, fill, opened, press, row, tab } = screensOf(app);
  await signIn(app);
  await app.goOffline();
  await press('My Farm');
  await press('Paddocks');
  await row('Paddock 7').swipe('Graze');
  await press('Next');
  await choose('Group/Mob Name', 'New ...');
  await fill('Description', 'Herd A');
  await press('All Day');
  await press('Save');
  await opened('Herd A');

  // Set before the restart, so the app opens on the next day. The repeated record takes its date
  // from there.
  await app.page.clock.setFixedTime(Date.now() + 24 * 3_600_000);
  await app.restart();
  await press('Diary');
  await tab('Recordings');
  for (const entry of ['Land', 'Grazing/Feed']) await press(entry);
  await row('Herd A').swipe('Repeat ...');
  await press('Next');
  await press('Save');
  await opened('Herd A');

  await app.goOnline();
  const { server } = app.records;
  const sent = () =>
    server
      .records('TORV_FEED_APPLICATIONS', 10234)
      .filter(({ groupMobName }) => groupMobName === 'Herd A') as never as Sent[];
  // Both records were made offline and are sent only now, which may take longer than the usual
  // wait.
  await vi.waitFor(() => expect(sent()).toHaveLength(2), { timeout: 30_000 });
  const { externalGUID } = server.records('TORV_PADDOCKS', 10234).find(({ name }) => name === 'Paddock 7')!;
  const whole = { active: true, paddockExternalGUID: externalGUID, areaType: 'Fractions', areaGrazed: '1' };
  const grazing = { feedLocation: 'Paddock', feedingDuration: 'All Day', products: [], paddock: whole };
  // The same expectation twice: the repeat has to carry over everything but the date.
  expect(sent()).toMatchObject([grazing, grazing]);
  const [first, second] = sent().map(({ appliedDate }) => appliedDate);
  // The server's order is left open, hence the absolute value. Exactly 86,400,000 ms must lie
  // between them, although they were saved at different moments of the flow.
  expect(Math.abs(second - first)).toBe(24 * 3_600_000);
  expect(app.faults).toEqual([]);
  await app.close();
});

interface Sent {
  appliedDate: number;
}
