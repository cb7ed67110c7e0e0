import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { LocalSettingsService } from '@/server/storage/local-settings.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FakeServer } from '@/testing/fake-server';
import { startOnPhone } from '@/testing/start-on-phone';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { MhcLaunchService } from '@/features/mhc/mhc-launch.service';
import { NotificationSettingsService } from './notification-settings.service';
import { PushNotificationService } from './push-notification.service';

describe('push messages on an iPhone', () => {
  const path = '/v2/RegisterDevice';
  let phone: FakePhone;
  let server: FakeServer;
  let settings: NotificationSettingsService;

  beforeAll(async () => (phone = await startOnPhone('ios')));
  beforeEach(async () => {
    phone.notifications = 'granted';
    server = (await emptyDevice()).answer(path, { responseCode: '0' });
    await TestBed.inject(LocalSettingsService).initialize('TORV', 'LocalSettings');
    await TestBed.inject(SessionStorageService).saveValue('hasLoggedIn', true);
    await signIn();
    TestBed.inject(PushNotificationService).initialize();
    settings = TestBed.inject(NotificationSettingsService);
    settings.initialize();
  });

  const register = () => TestBed.inject(PushNotificationService).registerForNotifications();
  const registered = () => server.requestsTo(path).map(({ notificationTypes }) => notificationTypes);

  it('are registered for once their owner allows them', async () => {
    phone.notifications = 'prompt';
    register();
    await vi.waitFor(() => expect(registered()).toEqual([['HYGIENE_CHECK']]));
    const tokens = {
      token: 'token of 7',
      registrationID: 'apple-token',
      fcmRegistrationID: 'firebase-token',
    };
    expect(server.requestsTo(path)[0]).toMatchObject(tokens);
  });

  it('are turned off only when the server knows', async () => {
    register();
    await vi.waitFor(() => expect(registered()).toHaveLength(1));

    server.answer(path, { responseCode: '-1' });
    await expect(settings.saveSettings([])).rejects.toBeDefined();
    expect(await settings.isNotificationTypeEnabled('HYGIENE_CHECK')).toBe(true);

    server.answer(path, { responseCode: '0' });
    await settings.saveSettings([]);
    expect(registered().at(-1)).toEqual([]);
    expect(await settings.loadSettings()).toEqual([]);

    phone.notifications = 'denied';
    const refusal = settings.saveSettings(['HYGIENE_CHECK']);
    await expect(refusal).rejects.toMatchObject({ userVisibleTitle: 'Unable to Save' });
    expect(await settings.loadSettings()).toEqual([]);
  });

  it('lead to the hygiene checks when they were tapped, and only once', async () => {
    const opened = vi.fn();
    TestBed.inject(EventService).subscribe('mhcPushNotification:openedApp', opened);
    const follow = () => TestBed.inject(MhcLaunchService).navigateIfLaunchedFromMhcNotification();

    await phone.receivePush({ custom_messageType: 'HYGIENE_CHECK' });
    follow();
    await phone.tapPush({ custom_messageType: 'SOMETHING_ELSE' });
    follow();
    expect(opened).not.toHaveBeenCalled();

    await phone.tapPush({ custom_messageType: 'HYGIENE_CHECK' });
    follow();
    follow();
    expect(opened).toHaveBeenCalledOnce();
  });
});
