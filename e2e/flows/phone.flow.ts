/*
 * Runs the app against a fake phone that notes down plug-in calls, and judges the start by them:
 * which were made, how often, with what and in what order. The second test signs in and compares
 * the phone's secure storage with the browser's, then restarts to show that the session survives
 * and that the back key leaves the app.
 */
import { closeBrowser, openApp } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it.each([
  ['android', [{ overlay: true }, { color: '#00000000' }, { style: 'DARK' }]],
  ['ios', [{ overlay: true }, { style: 'DARK' }]],
] as const)('starts on a phone with %s as its plug-ins expect', async (platform, statusBar) => {
  const device = new FakePhone(platform);
  const app = await openApp({ device });
  await app.page.locator('ion-app.hydrated').waitFor();
  await vi.waitFor(() => {
    expect(device.callsTo('ScreenOrientation')).toHaveLength(3);
    expect(device.callsTo('SplashScreen', 'hide')).toHaveLength(1);
  });

  const asked = device.calls.map(({ plugIn, method }) => `${plugIn}.${method}`);
  expect(asked.slice(0, 2)).toEqual(['Device.getId', 'Device.getInfo']);
  // Android expects a colour call between the overlay and the style, iOS does not. The cut to the
  // length of the expected list leaves later calls out of the comparison.
  expect(device.callsTo('StatusBar').slice(0, statusBar.length)).toEqual(statusBar);
  expect(device.callsTo('ScreenOrientation', 'lock')).toEqual([{ orientation: 'portrait' }]);
  expect(asked.indexOf('SplashScreen.hide')).toBeGreaterThan(asked.indexOf('StatusBar.setStyle'));
  // An error that nobody catches would be reported there.
  expect(device.callsTo('FirebaseCrashlytics')).toEqual([]);
  expect(app.faults).toEqual([]);
  await app.close();
});

it('keeps the session where only the phone can read it, and ends with the back key', async () => {
  const device = new FakePhone();
  const app = await openApp({ device });
  await signIn(app, 'sam', 'willow');
  const diary = app.page.getByRole('button', { name: 'Diary' });
  await diary.waitFor();

  const [session] = device.secrets.values();
  const { token } = JSON.parse(session);
  expect(token).toBeTruthy();
  const stored = await app.page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));
  expect(stored).not.toContain(token);
  // An iPhone takes into its backups what may leave it.
  const onlyHere = 1;
  const accesses = device.callsTo('SecureStorage', 'internalSetItem').map(({ access }) => access);
  // A set folds equal values together, so one write with another access would add a second member
  // and fail. With no writes at all the set would be empty and fail too.
  expect(new Set(accesses)).toEqual(new Set([onlyHere]));

  await app.restart();
  await diary.waitFor();
  await device.pressBack();
  await vi.waitFor(() => expect(device.callsTo('App', 'exitApp')).toHaveLength(1));
  await app.close();
});
