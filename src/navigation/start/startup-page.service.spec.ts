/*
 * Follows one user from the welcome to the tabs, first without a known app version and then with
 * one, and checks what is stored at the end.
 */
import { TestBed } from '@angular/core/testing';

import { AppVersionService } from '@/core/device/app-version.service';
import { EulaService } from '@/server/session/eula.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { StartupPageService } from './startup-page.service';

it('leads past the welcome once, also while the phone does not say which version it has', async () => {
  await emptyDevice();
  const version = vi.spyOn(TestBed.inject(AppVersionService), 'getAppVersion');
  await signIn();
  await TestBed.inject(EulaService).acceptEula(7);
  const service = TestBed.inject(StartupPageService);
  const next = () => service.loadStartupPage('notRequired');
  expect(await next()).toBe('WelcomePage');
  // No version is known yet, so an empty footprint is stored. That is enough to end the welcome.
  await service.userHasSeenWelcome(7);
  expect(await next()).toBe('TabsPage');

  version.mockReturnValue('1.53.0');
  expect(await next()).toBe('WhatsNewPage');
  await service.userHasSeenWhatsNew(7);
  expect(await next()).toBe('TabsPage');
  // The welcome left no entry behind, so the list holds just the version of the news.
  expect(await TestBed.inject(SessionStorageService).loadValue('appVersionFootprint:7')).toEqual(['1.53.0']);
});
