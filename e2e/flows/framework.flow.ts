/*
 * Opens the app two days into a new season and checks the collection figures, the pillars of the
 * framework and the address that a button opens outside the app. Server and phone are set to the
 * same moment, because both decide by the date what they show.
 */
import { startRecordServer } from '../../dev-server/main.ts';
import { closeBrowser, openPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('shows what the co-operative knows of the farm as a new season begins, and where to tell it more', async () => {
  const clock = { time: () => Date.parse('2027-06-03T07:00+12:00') };
  // Started by hand to give it this clock, so the flow also has to stop it: closing a phone from
  // openPhone leaves its server running.
  const records = await startRecordServer({ port: 0, clock });
  const app = await openPhone(records, { now: new Date(clock.time()) });
  const { opened, press, sees } = screensOf(app);
  const lines = async (element: string) =>
    (await app.page.locator(element).allInnerTexts()).map((text) => text.replace(/\s*\n\s*/g, ' '));
  await signIn(app);

  await press(/Collections/);
  await opened('COLLECTIONS');
  await sees('FEI Average');
  expect((await lines('app-measure-row'))[0]).toMatch(/^Litres 1 Jun \d+ Yesterday \d+ Today \d+$/);

  await press('My Farm');
  await press('The Plexa');
  await sees('Dunral');
  // The server still tells of the season that has ended.
  const pillars = ['Co-operative and Prosperity', 'Environment', 'Animals', 'People and Community'];
  expect(await lines('app-plx-pillar-header')).toEqual(pillars);

  await press('Environment');
  await opened('ENVIRONMENT');
  // The wait begins before the press, or the new page could open unnoticed.
  const portal = app.context.waitForEvent('page');
  await press('Record Your Achievements');
  const returnAddress = new URL((await portal).url()).searchParams.get('retURL');
  expect(returnAddress).toBe(
    '/Plexa?f=10234&utm_source=app_vantelle_environment_plan_page&section=EnvTellUs#environment',
  );
  expect(app.faults).toEqual([]);
  await app.close();
  await records.stop();
});
