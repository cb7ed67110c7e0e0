import { TestBed } from '@angular/core/testing';

import { BUILD_LOGIN_SETTINGS_ENABLED } from '@/core/configuration/build-values';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { emptyDevice } from '@/testing/signed-in';

import { ApiService } from './api.service';
import { ConfigService } from './config.service';
import { HttpTransport } from './http-transport';

const custom = { serverType: 'custom', customUrl: 'http://shed.example/wexmoor-web' };
const production = 'http://localhost:8101/wexmoor-web';

/** Where the first request after a start of the app goes, when a tester had chosen a server before. */
async function firstRequest(loginSettingsEnabled: boolean): Promise<string> {
  const server = (await emptyDevice()).answer('/Logout', {});
  TestBed.configureTestingModule({
    providers: [{ provide: BUILD_LOGIN_SETTINGS_ENABLED, useValue: loginSettingsEnabled }],
  });
  await TestBed.inject(SessionStorageService).saveValue('config:serverConfig', custom);
  const post = vi.spyOn(TestBed.inject(HttpTransport), 'post');
  await TestBed.inject(ApiService).logout('t');
  expect(server.requests).toHaveLength(1);
  return post.mock.calls[0][0];
}

it('sends the first request to the server that a tester has chosen', async () => {
  expect(await firstRequest(true)).toBe(`${custom.customUrl}/Logout`);
  const config = TestBed.inject(ConfigService);
  expect(config.isRegisterDeviceEnabledForServerType()).toBe(true);
  await config.setServerConfig('production', custom.customUrl);
  expect([config.getApiEndpoint(), config.getCustomUrl()]).toEqual([production, custom.customUrl]);
  expect(config.isRegisterDeviceEnabledForServerType()).toBe(false);
});

it('knows only the production server in a build for everybody', async () => {
  expect(await firstRequest(false)).toBe(`${production}/Logout`);
  expect(TestBed.inject(ConfigService).isRegisterDeviceEnabledForServerType()).toBe(true);
});
