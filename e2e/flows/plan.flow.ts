/*
 * Completes two actions of the plan offline, checks that they leave the open list and that one
 * shows under Completed, then reconnects and waits until the server holds both under the name of
 * the person who signed in.
 */
import { closeBrowser, openApp } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('completes what the environment plan asks for out in the field, and sends it when there is a connection', async () => {
  const app = await openApp();
  const { press, opened, answer, row, sees, tab } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await opened('VANTELLE');
  await app.goOffline();
  await press(/3 FEP Actions to Complete/);
  // The second has no identity but the server's own number.
  for (const name of ['Fence the stream through the River flat', 'Test the soil of all paddocks']) {
    await row(name).open();
    await press('Complete');
    await answer('Complete');
    await sees('Completed By Aroha Winstanley');
    await press('Back');
    await row(name).gone();
  }
  await tab('Completed');
  expect(await row('Test the soil of all paddocks').text()).toContain('Completed');

  await app.goOnline();
  const completed = () =>
    app.records.server
      .records('TORV_FEP_ACTIONS', 10234)
      .filter(
        ({ completedBy, sourceStatus }) => sourceStatus === 'Completed' && completedBy === 'Aroha Winstanley',
      )
      .map(({ actionName }) => actionName);
  // `arrayContaining` lets the server hold other completed actions of hers, in whatever order;
  // only the absence of one of these two keeps the wait going.
  await vi.waitFor(() =>
    expect(completed()).toEqual(
      expect.arrayContaining(['Fence the stream through the River flat', 'Test the soil of all paddocks']),
    ),
  );
  expect(app.faults).toEqual([]);
  await app.close();
});
