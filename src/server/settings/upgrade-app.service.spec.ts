/*
 * Checks which level a phone user gets from the app's own version, the versions in the settings
 * and a postponed reminder. The settings pass through `SettingsService`, as in the app, while the
 * app version and the current time are set by the tests. Each test starts on an emptied device at
 * the same fixed time.
 */
import { TestBed } from '@angular/core/testing';

import { addDays } from '@/core/dates/time';
import { AppVersionService } from '@/core/device/app-version.service';
import { farmTime } from '@/testing/farm-time';
import { startOnPhone } from '@/testing/start-on-phone';
import { emptyDevice, signIn } from '@/testing/signed-in';

import type { FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { SettingsService } from './settings.service';
import { UpgradeAppService } from './upgrade-app.service';

describe('The upgrade level', () => {
  const now = farmTime('2026-03-04 11:00');
  let appVersion: string | undefined;
  let service: UpgradeAppService;

  let phone: FakePhone;

  beforeAll(async () => {
    phone = await startOnPhone();
  });

  beforeEach(async () => {
    // Only `Date` is faked: real timers go on, so asynchronous work that waits for one can finish.
    vi.useFakeTimers({ now, toFake: ['Date'] });
    appVersion = '1.52.0';
    await emptyDevice();
    phone.secrets.clear();
    // The function reads the variable at each call, so a test can still change `appVersion`
    // afterwards.
    TestBed.configureTestingModule({
      providers: [{ provide: AppVersionService, useValue: { getAppVersion: () => appVersion } }],
    });
    service = TestBed.inject(UpgradeAppService);
  });

  afterEach(() => vi.useRealTimers());

  const supported = (settings: object) =>
    TestBed.inject(SettingsService).saveSettings({
      clientSettings: { 'nz.co.quenlow.vantelle': { ...settings } },
    });

  // Parts compare as numbers: 1.9.0 is older than 1.10.0, though it sorts after it as text. The
  // suffix of 1.52.0-rc1 is dropped, so it equals 1.52.0. And 1.51.9 lies between the two limits,
  // which makes the upgrade recommended, not essential.
  it.each([
    { app: '1.52.0', minimum: '1.50', current: '1.52', level: 'notRequired' },
    { app: '1.51.9', minimum: '1.50.0', current: '1.52.0', level: 'recommended' },
    { app: '1.9.0', minimum: '1.10.0', current: '1.10.0', level: 'essential' },
    { app: '1.52.0-rc1', minimum: '1.52.0', current: '1.52.0', level: 'notRequired' },
    { app: undefined, minimum: '1.50', current: '1.52', level: 'notRequired' },
    // Settings that can't be read have no effect.
    { app: '1.52.0', minimum: undefined, current: 'soon', level: 'notRequired' },
    { app: '1.52.0', minimum: null, current: 1.6, level: 'notRequired' },
  ])('of $app, with $minimum supported and $current current, is $level', async (settings) => {
    appVersion = settings.app;
    await signIn();
    await supported({
      minimumSupportedVersion: settings.minimum,
      currentSupportedVersion: settings.current,
    });
    expect(await service.getUpgradeLevel()).toBe(settings.level);
  });

  // 1.52.0 is older than 1.60, but without a session there is no user whose reminder could be
  // looked up.
  it('recommends nothing before somebody has signed in', async () => {
    await supported({ minimumSupportedVersion: '1.50', currentSupportedVersion: '1.60' });
    expect(await service.getUpgradeLevel()).toBe('notRequired');
  });

  // The text "7" is parsed to 7. The others give `NaN` or 0, which both lead to the default of 3
  // days.
  it.each([
    { setting: undefined, days: 3 },
    { setting: '7', days: 7 },
    { setting: 0, days: 3 },
    { setting: 'often', days: 3 },
  ])('waits $days days when it is put off, with the setting $setting', async ({ setting, days }) => {
    await signIn();
    await supported({
      minimumSupportedVersion: '1.50',
      currentSupportedVersion: '1.60',
      nextReminderInDays: setting,
    });
    await service.setRemindMeLater();
    // One millisecond early it is still silent; at the exact time it is due.
    vi.setSystemTime(addDays(now, days) - 1);
    expect(await service.getUpgradeLevel()).toBe('notRequired');
    vi.setSystemTime(addDays(now, days));
    expect(await service.getUpgradeLevel()).toBe('recommended');

    // The next user hasn't postponed it.
    await service.setRemindMeLater();
    // The reminder is stored under the user's ID, so it must not silence the recommendation for
    // somebody else.
    await signIn(undefined, 8);
    expect(await service.getUpgradeLevel()).toBe('recommended');
  });
});
