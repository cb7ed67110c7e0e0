/*
 * Checks that the notification page closes whatever becomes of the save, and that the user is told
 * exactly what went wrong. Its services are replaced by small fakes, and the stored choice is held
 * back by a promise that the test resolves itself. So OFF is tapped first and the stored "on"
 * arrives after it, in each case.
 */
import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationService } from '@/navigation/navigation.service';
import { NetworkService } from '@/server/network/network.service';
import { NotificationSettingsService } from '@/server/push/notification-settings.service';
import { tap } from '@/testing/fields';

import { NotificationSettingsPage } from './notification-settings.page';

/**
 * One shared instance, so the table can expect the very error that the save rejects with.
 */
const refusal = new AppError();

it.each<[string, boolean, () => Promise<void>, unknown[]]>([
  ['is kept', false, () => Promise.resolve(), []],
  ['is refused', false, () => Promise.reject(refusal), [refusal]],
  ['has no connection', true, () => Promise.resolve(), [expect.stringContaining('offline')]],
])('closes when the choice %s, and tells what went wrong', async (_, isOffline, saveSettings, messages) => {
  const saved = vi.fn(saveSettings);
  // Serves as both `alert` and `info`, so errors and plain texts land in one list.
  const told = vi.fn(async () => undefined);
  const before = Promise.withResolvers<boolean>();
  const provide = (provide: unknown, useValue: object) => ({ provide, useValue });
  TestBed.configureTestingModule({
    providers: [
      provide(AlertService, { alert: told, info: told }),
      provide(NavigationService, {}),
      provide(NetworkService, { loadNetworkOffline: async () => isOffline }),
      provide(NotificationSettingsService, {
        isNotificationTypeEnabled: () => before.promise,
        saveSettings: saved,
      }),
      provide(SpinnerService, { showSpinner: async () => undefined, dismissSpinner: async () => undefined }),
    ],
  });
  const fixture = TestBed.createComponent(NotificationSettingsPage);
  const leave = vi.spyOn(fixture.componentInstance, 'leave');
  await fixture.whenStable();
  await tap(fixture, 'OFF');
  // A slow phone only finds now what was chosen earlier.
  before.resolve(true);
  await fixture.whenStable();
  await tap(fixture, 'Save');
  await vi.waitFor(() => expect(leave).toHaveBeenCalled());
  // One call with one argument, an empty list: OFF was kept although `true` came later. Offline,
  // no call is made at all.
  expect(saved.mock.calls).toEqual(isOffline ? [] : [[[]]]);
  // `flat` turns the argument lists of the calls into a plain list of messages, empty if all went
  // well.
  expect(told.mock.calls.flat()).toEqual(messages);
});
