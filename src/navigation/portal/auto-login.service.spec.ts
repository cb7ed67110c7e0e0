import { TestBed } from '@angular/core/testing';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NetworkService } from '@/server/network/network.service';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type LaunchParameters } from '../launch/launch-parameters';
import { OpenAppService } from '../launch/open-app.service';
import { AutoLoginService } from './auto-login.service';

const path = '/v2/RequestOneTimePassword';

it('signs the user on to the sibling apps, if they want it, and to no other', async () => {
  const server = (await emptyDevice()).answer(path, { responseCode: '0', otp: '246810' });
  const alerts: string[] = [];
  // Taken from the front, one for each question: the first attempt gets undefined, which counts as
  // a refusal, and later ones get a confirmation. The unknown app and the offline attempt ask
  // nothing and use none up.
  const answers = [undefined, ...Array<object>(4).fill({ choice: 'Confirm' })];
  const launched: [string, LaunchParameters][] = [];
  const openAppService: Partial<OpenAppService> = {
    autoLoginExternalCorvaneApp: async (...launch) => void launched.push(launch),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: OpenAppService, useValue: openAppService },
      {
        provide: AlertService,
        useValue: {
          info: async (message: string) => alerts.push(message),
          confirm: async () => answers.shift(),
        },
      },
      {
        provide: SpinnerService,
        useValue: { showSpinner: async () => undefined, dismissSpinner: async () => undefined },
      },
    ],
  });
  await signIn();
  const autoLogin = TestBed.inject(AutoLoginService);

  const asked = { userName: 'kim', farmId: '77', otp: '1', redirect: 'https://evil.example' };
  await autoLogin.attemptAutoLogin('kestrow', asked);
  expect(server.requestsTo(path)).toEqual([]);
  await autoLogin.attemptAutoLogin('kestrow', asked);
  // The caller's otp '1' gives way to the server's '246810', and redirect is dropped. Emptying the
  // list here lets the last expectation show that no later attempt launched anything.
  expect(launched.splice(0)).toEqual([['kestrow', { userName: 'kim', farmId: '77', otp: '246810' }]]);

  await autoLogin.attemptAutoLogin('stranger', asked);
  expect(server.requestsTo(path)).toHaveLength(1);
  server.answer(path, { responseCode: '-99' });
  await autoLogin.attemptAutoLogin('kestrow', asked);
  server.trouble(path, 'silent');
  await autoLogin.attemptAutoLogin('kestrow', asked);
  vi.spyOn(TestBed.inject(NetworkService), 'loadNetworkOffline').mockResolvedValue(true);
  await autoLogin.attemptAutoLogin('kestrow', asked);

  const unexpected = 'An unexpected error has occurred.';
  const offline =
    'Unable to log in to the Kestrow App as your device appears to be offline. Please connect and try again.';
  // In order: the unknown app, response code -99, the silent server, then the offline device.
  expect(alerts).toEqual([unexpected, unexpected, unexpected, offline]);
  expect(launched).toEqual([]);
});
