import { closeBrowser, openApp } from '../app.ts';
import { PretendPhone } from '../phone/pretend-phone.ts';

afterAll(closeBrowser);

it.each([
  ['android', [{ overlay: true }, { color: '#00000000' }, { style: 'DARK' }]],
  ['ios', [{ overlay: true }, { style: 'DARK' }]],
] as const)('starts on a phone with %s as its plug-ins expect', async (platform, statusBar) => {
  const device = new PretendPhone(platform);
  const app = await openApp({ device });
  await app.page.locator('ion-app.hydrated').waitFor();
  await vi.waitFor(() => expect(device.callsTo('ScreenOrientation')).toHaveLength(3));

  const asked = device.calls.map(({ plugIn, method }) => `${plugIn}.${method}`);
  expect(asked.slice(0, 2)).toEqual(['Device.getId', 'Device.getInfo']);
  expect(device.callsTo('StatusBar')).toEqual(statusBar);
  expect(device.callsTo('ScreenOrientation', 'lock')).toEqual([{ orientation: 'portrait' }]);
  expect(device.callsTo('SplashScreen', 'hide')).toHaveLength(1);
  expect(asked.indexOf('SplashScreen.hide')).toBeGreaterThan(asked.indexOf('StatusBar.setStyle'));
  // An error that nobody catches would be reported there.
  expect(device.callsTo('FirebaseCrashlytics')).toEqual([]);
  expect(app.faults).toEqual([]);
  await app.close();
});
