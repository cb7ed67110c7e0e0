/*
 * Runs the device services against a fake Android phone and checks the calls that it records and
 * the values that come back. `beforeAll` starts one phone for all the tests, so its recorded calls
 * add up unless a test clears them.
 */
import { TestBed } from '@angular/core/testing';

import { appConfig } from '@/core/configuration/app-config';
import { startOnPhone } from '@/testing/start-on-phone';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { AppVersionService } from './app-version.service';
import { DeviceService } from './device.service';
import { FileOpenerService } from './file-opener.service';
import { ScreenOrientationService } from './screen-orientation.service';
import { StatusBarService } from './status-bar.service';
import { TelephonyService } from './telephony.service';

describe('on an Android phone', () => {
  let phone: FakePhone;
  beforeAll(async () => (phone = await startOnPhone('android')));

  it('lays the status bar over the page, and colours it in every way of writing a colour', async () => {
    const statusBar = TestBed.inject(StatusBarService);
    statusBar.initialize();
    statusBar.updateStatusBar('#fff', 'darkText');
    statusBar.updateStatusBar('#72BF44');
    // Three calls come from `initialize` (overlay, colour, text) and two from each of the updates.
    // The service doesn't wait for the phone, so the test has to.
    await vi.waitFor(() => expect(phone.callsTo('StatusBar')).toHaveLength(7));
    expect(phone.callsTo('StatusBar', 'setOverlaysWebView')).toEqual([{ overlay: true }]);
    // The short '#fff' arrives with six digits, the other two as they were written.
    expect(phone.callsTo('StatusBar', 'setBackgroundColor').map(({ color }) => color)).toEqual([
      '#00000000',
      '#ffffff',
      '#72BF44',
    ]);
    // The phone's style names the background, not the text: dark text is 'LIGHT'. The last update
    // gives no style and gets light text.
    expect(phone.callsTo('StatusBar', 'setStyle').map(({ style }) => style)).toEqual([
      'DARK',
      'LIGHT',
      'DARK',
    ]);
  });

  it('says what it is, the same each time', async () => {
    const device = TestBed.inject(DeviceService);
    expect([device.getDeviceID(), device.getDeviceID()]).toEqual(['Android-3f1c9a77', 'Android-3f1c9a77']);
    expect(device.getRegisterDeviceOsVersion()).toBe('android.15');
    const version = TestBed.inject(AppVersionService);
    await version.initialize();
    expect([version.getAppVersion(), version.getAppName()]).toEqual(['1.52.0', 'Vantelle']);
  });

  it('dials a number that was written in groups', async () => {
    TestBed.inject(TelephonyService).makeCall('0800 555\t010\n');
    await vi.waitFor(() => expect(phone.openedAddresses).toEqual(['tel:0800555010']));
  });

  it('opens a document, and says so when it can not', async () => {
    const opener = TestBed.inject(FileOpenerService);
    phone.files.set('practices 2026.pdf', 'JVBERi0=');
    await opener.openPDFFileInViewer('practices 2026.pdf');
    expect(phone.callsTo('FileViewer')).toHaveLength(1);
    // An unknown name, the stored name behind `../` and the configured storage path by itself must
    // all fail with the same message.
    for (const name of ['missing.pdf', '../practices 2026.pdf', appConfig.defaultFileStoragePath]) {
      const failure = { userVisibleMessage: 'Unable to open document' };
      await expect(opener.openPDFFileInViewer(name)).rejects.toMatchObject(failure);
    }
  });

  // The last number is how often the screen should be locked.
  it.each([
    ['phone', 390, 1],
    ['tablet', 800, 0],
  ])('locks the screen of a %s of width %i %i times', async (_, width, locks) => {
    vi.stubGlobal('screen', { width, height: 1280 });
    // Emptied because the row before has left its calls here.
    phone.calls.length = 0;
    TestBed.inject(ScreenOrientationService).initialize();
    // The orientation is read once before the decision and once more after a lock.
    await vi.waitFor(() => expect(phone.callsTo('ScreenOrientation', 'orientation')).toHaveLength(1 + locks));
    expect(phone.callsTo('ScreenOrientation', 'lock')).toHaveLength(locks);
    vi.unstubAllGlobals();
  });
});
