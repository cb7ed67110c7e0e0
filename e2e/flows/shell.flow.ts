/*
 * Checks how the app behaves around its pages: where it opens after a restart or for another user,
 * what the phone's back key closes, and what happens on links, reminders and a return from the
 * background. A fake phone plays these events and keeps the plug-in calls, which tell whether the
 * app asked to exit, hid its splash screen or cleared its reminders. `treatCow` writes to the
 * server as another worker, so that the app has something new to fetch.
 */
import { signOn } from '../../dev-server/api-client.ts';
import { type ServerRecord } from '../../dev-server/record-kinds.ts';
import { closeBrowser, openApp, type OpenApp } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('opens where its user left it, and afresh for the next one', async () => {
  const app = await openApp();
  const { opened, press, sees } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await press('My Farm');
  await opened('MY FARM');
  await press('Diary');
  await opened('VANTELLE');
  await press('Next farm');
  await sees('10871');
  await press('My Farm');
  await opened('MY FARM');
  await sees('10871');
  // The restart has two things to bring back: the page, My Farm, and the farm chosen with 'Next
  // farm', 10871.
  await app.restart();
  await opened('MY FARM');
  await sees('10871');

  await press('Menu');
  await sees('Aroha');
  await press('Log out');
  await press('No, keep me logged in');
  await press('Log out');
  await press('Yes');
  await signIn(app, 'sam', 'willow');
  await sees('20518');
  // `count` doesn't wait, so the farm number has to be on screen first; otherwise a zero might
  // only mean that the page was not drawn yet.
  expect(await app.page.getByRole('button', { name: 'Next farm' }).count()).toBe(0);
  expect(app.faults).toEqual([]);
  await app.close();
});

it('goes back step by step with the key of the phone', async () => {
  const device = new FakePhone();
  const app = await openApp({ device });
  const { answer, choose, fill, opened, press, sees } = screensOf(app);
  const gone = (text: string) => app.page.getByText(text).waitFor({ state: 'hidden' });
  await signIn(app);
  await press('My Farm');
  await press('Record');
  await opened('Add Records:');
  await device.pressBack();
  await opened('MY FARM');

  await press('10234 Totara Flat');
  await opened('SELECT FARM');
  await app.page.getByRole('button', { name: 'Record' }).waitFor({ state: 'hidden' });
  await device.pressBack();
  await opened('MY FARM');

  // Nothing is filled in here: a link may lead away.
  await press('10234 Totara Flat');
  await opened('SELECT FARM');
  await device.openLink('corvanevantelle://?destination=dashboard-milk');
  await opened('VANTELLE');
  await press('My Farm');
  await opened('MY FARM');

  // A form goes back to its first step, and stays with what was entered there.
  await press('Record');
  await press('Animal Treatments');
  await choose('Disease/Condition', 'Mastitis');
  await fill('Animal ID', '777');
  // Neither a link nor a reminder takes it from the person.
  await device.pause();
  // Unlike the link before, this one meets a form with '777' in it, and names another farm as
  // well. The form has to stay open.
  await device.openLink('corvanevantelle://?destination=dashboard-milk&farmId=10871');
  await device.pause();
  await device.tapPush({ custom_messageType: 'HYGIENE_CHECK' });
  await press('Next');
  await sees('Save');
  await device.pressBack();
  await device.pressBack();
  expect(await app.page.getByLabel('Animal ID').inputValue()).toBe('777');
  await press('CANCEL');
  await answer('Yes');
  await press('Cancel');
  await opened('MY FARM');

  await press('Menu');
  await press('Log out');
  await sees('Are you sure');
  await device.pressBack();
  await gone('Are you sure');
  await device.pressBack();
  await gone('Log out');

  // Up to here each press of the back key had something to close or a step to return to. With the
  // question and the menu gone, the next one has to leave the app.
  expect(device.callsTo('App', 'exitApp')).toEqual([]);
  await device.pressBack();
  await vi.waitFor(() => expect(device.callsTo('App', 'exitApp')).toHaveLength(1));
  expect(app.faults).toEqual([]);
  await app.close();
});

it('shows in the morning what others recorded overnight, and follows a reminder from the lock screen', async () => {
  const device = new FakePhone();
  const app = await openApp({ device });
  const { answer, fill, opened, press, row, sees, tab } = screensOf(app);
  await signIn(app);
  await tab('Recordings');
  await press('Animals');
  await press('Animal Treatments');
  await opened('ANIMAL TREATMENTS');
  // The other worker's treatment is saved while the app is in the background, so the open list has
  // to take in cow 7707 without a restart.
  await device.pause();
  await treatCow(app, '7707');
  await device.resume();
  await sees('7707');

  // Neither a link nor a reminder takes the note from who gives a dose.
  await row('87').swipe('Give 2nd Dose');
  await app.page.getByRole('dialog', { name: 'Cow 87' }).waitFor();
  await answer('Now');
  await fill('Note', 'Kicked the cups off');
  await device.pause();
  await device.openLink('corvanevantelle://?destination=dashboard-milk');
  await device.pause();
  await device.tapPush({ custom_messageType: 'HYGIENE_CHECK' });
  await answer('Give 2nd Dose');
  await row('87').open();
  await sees('Kicked the cups off');
  await press('Back');

  // A hygiene check is saved by itself. Until those are opened, their reminder stays on the lock screen.
  const cleared = () => device.callsTo('FirebaseMessaging', 'removeAllDeliveredNotifications').length;
  await press('Back');
  await press('Structures');
  // A hygiene reminder has been tapped already, and even so nothing may be cleared before the
  // checks are opened.
  expect(cleared()).toBe(0);
  await press('Monthly Hygiene Check');
  await press('Perform Checks');
  expect(cleared()).toBeGreaterThan(0);
  await press(/^Plant Checks/);
  await press(/^1\. Liners/);
  await press('Fail');
  await device.pause();
  await device.tapPush({ custom_messageType: 'HYGIENE_CHECK' });
  await opened('MHC OVERVIEW');

  // The start doesn't wait for a server that has gone silent, which has 15 seconds to answer.
  app.records.server.makeTrouble({ what: 'silent', path: '/v2/Feed/List' });
  // Leaving the app's page first means that no running app receives the tap; the start that
  // follows has to pick it up.
  await app.page.goto('about:blank');
  await device.tapPush({ custom_messageType: 'HYGIENE_CHECK' });
  await app.restart();
  const start = Date.now();
  await opened('MHC OVERVIEW');
  // One call belongs to the first start and one to this.
  await vi.waitFor(() => expect(device.callsTo('SplashScreen', 'hide')).toHaveLength(2));
  expect(Date.now() - start).toBeLessThan(15_000);
  expect(app.faults).toEqual([]);
  await app.close();
});

/** On another worker's phone. */
async function treatCow({ records }: OpenApp, animalCode: string): Promise<void> {
  const phone = await signOn(records.server, 'tane');
  const channel = 'TORV_GENERIC_TREATMENTS';
  const feeds = await phone.download(channel);
  const farms = feeds[channel].data as Record<number, { animalTreatments: Record<string, ServerRecord> }>;
  const treatments = Object.values(farms[10234].animalTreatments);
  const treatment = treatments.find(({ status }) => status === 'Treating')!;
  // Only the animal is replaced; the other fields around it are kept from the treatment that
  // serves as the pattern.
  const animalKestrow = { ...(treatment.animalKestrow as object), animal: { animalCode } };
  const externalGUID = crypto.randomUUID();
  // Without the server's `id` and with a GUID of its own, the copy counts as a new record and not
  // as a change to the treatment it was taken from.
  await phone.save(channel, { ...treatment, id: undefined, externalGUID, animalKestrow });
}
