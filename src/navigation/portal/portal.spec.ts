/*
 * Runs the portal services together against a fake server, with the browser, the dialogs and the
 * navigation replaced by stubs. What would open or be shown ends up in `opened` and `alerts`,
 * which the tests compare with the expected addresses and errors. The setup fills both lists anew
 * before each test, so no test sees the pages of another.
 */
import { TestBed } from '@angular/core/testing';

import { buildSettings } from '@/core/configuration/build-settings';
import { BrowserService } from '@/core/device/browser.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationService } from '@/navigation/navigation.service';
import { NetworkService } from '@/server/network/network.service';
import { SettingsService } from '@/server/settings/settings.service';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { CommunityService } from './community.service';
import { OpenWebService } from './open-web.service';
import { WebSettingsService } from './web-settings.service';

const api = 'http://localhost:8101/wexmoor-web';
/**
 * Ends at `retURL=`, so a test can cut this prefix off and look at the encoded place behind it.
 */
const signOn = `${api}/sign-on?community=farmers&retURL=`;
const communitySettings = { CORVANE_IDENTITY_COMMUNITY: { loginFormUrl: 'sign-on?community=farmers' } };

let server: FakeServer;
let opened: string[];
let alerts: unknown[];

beforeEach(async () => {
  // The feed supplies the login form of the community, from which the expected sign-on address is
  // built.
  server = (await emptyDevice()).answer('/v2/Feed/List', {
    responseCode: '0',
    feeds: { COMMUNITY_SETTINGS: { data: communitySettings } },
  });
  opened = [];
  alerts = [];
  const stubs = [
    [BrowserService, { openWindow: (url: string) => opened.push(url) }],
    [
      AlertService,
      {
        alert: async (error: unknown) => alerts.push(error),
        infoOffline: async () => alerts.push('offline'),
      },
    ],
    [SpinnerService, { showSpinner: async () => undefined, dismissSpinner: async () => undefined }],
    [NavigationService, { closeMenu: async () => undefined }],
  ] as const;
  // TestBed takes no more providers once something has been injected, so the stubs are registered
  // before the tests inject their services.
  TestBed.configureTestingModule({ providers: stubs.map(([provide, useValue]) => ({ provide, useValue })) });
  // 77 is the farm that the expected pages carry as `f=77`.
  await signIn([{ id: 77 }]);
});

it('signs the user on to the community pages of the current farm', async () => {
  const community = TestBed.inject(CommunityService);
  await community.openUrlAndLogin(() => community.getPracticesAndProceduresUrl());
  await community.openUrlAndLogin(() =>
    community.getPlxUrl({ utm_source: 'app', section: 'Env' }, '#environment'),
  );
  const places = [
    '/animal_practices_and_procedures?f=77&utm_source=app_vantelle_practices_procedures',
    '/Plexa?f=77&utm_source=app&section=Env#environment',
  ];
  // The place is encoded as a whole, so its own `?`, `&` and `#` stay inside `retURL`, while
  // `&skipOpenUrlService` remains a parameter of the sign-on address.
  expect(opened).toEqual(places.map((place) => `${signOn}${encodeURIComponent(place)}&skipOpenUrlService`));
});

it('signs the user on to their own sites, and opens all others plainly', async () => {
  const settings = {
    baseUrlQuenlowBusiness: 'https://farms.example',
    baseUrlQuenlowStores: 'https://stores.example',
    // What can't be used leaves the default.
    baseUrlQuenlowRewards: 'rewards',
    pathSalesforcePlexa: null,
    pathSalesforceRecordings: '',
    pathSalesforcePracticesAndProcedures: { path: '/practices' },
  };
  await TestBed.inject(SettingsService).saveSettings({
    clientSettings: { 'nz.co.quenlow.vantelle': { webSettingsConfig: settings } },
  });
  const webSettings = TestBed.inject(WebSettingsService);
  webSettings.initialize();
  // `initialize` starts the loading without returning a promise, so the test polls until one
  // changed value arrives. The others can then be read at once, because the configuration is
  // replaced in a single assignment.
  await vi.waitFor(() => expect(webSettings.getBaseUrlQuenlowStores()).toBe('https://stores.example'));
  expect([
    webSettings.getBaseUrlQuenlowRewards(),
    webSettings.getPathSalesforcePlexa(),
    webSettings.getPathSalesforceRecordings(),
    webSettings.getPathSalesforcePracticesAndProcedures(),
  ]).toEqual([buildSettings.webSites.rewards, '/Plexa', '/recordings', '/animal_practices_and_procedures']);

  const web = TestBed.inject(OpenWebService);
  // One asset of the business site, one host whose name merely begins like that site, and one
  // phone number. The number shows up among the opened windows too, since the real
  // TelephonyService is in use here.
  const plain = ['https://farms.example/assets/guide.pdf', 'https://farms.example.evil.example/', 'tel:0800'];
  for (const link of plain) await web.openExternalLink(link);
  // `splice(0)` also empties the list, so the checks below see just the signed-on pages.
  expect(opened.splice(0)).toEqual(plain);

  await web.openExternalLink('https://stores.example/boots');
  await web.openQuenlowBusiness('/dashboard', { month: '3' });
  // Undoes the nesting layer by layer: the first decoding frees the redirect path, the split takes
  // what follows `redirectUrl=`, and the decoding in the check below frees the target. The
  // `relay_state` value is still encoded then, as it sits one layer deeper.
  const redirects = opened.map(
    (url) => decodeURIComponent(url.slice(signOn.length)).split('redirectUrl=')[1],
  );
  expect(opened.every((url) => url.startsWith(signOn))).toBe(true);
  expect(redirects.map(decodeURIComponent)).toEqual([
    `https://stores.example/api/access/init?relay_state=${encodeURIComponent('https://stores.example/boots')}`,
    'https://farms.example/dashboard?month=3',
  ]);
});

it('says why a page does not open', async () => {
  const community = TestBed.inject(CommunityService);
  const open = () => community.openUrlAndLogin(() => community.getVantelleWebpageUrl());
  server.answer('/v2/Feed/List', { responseCode: '-1' });
  await open();
  server.trouble('/v2/Feed/List', 'silent');
  await open();
  vi.spyOn(TestBed.inject(NetworkService), 'loadNetworkOffline').mockResolvedValue(true);
  await open();
  // One alert for each attempt, in order: a refusal by the server, a server that stays silent, and
  // a phone without a network. An empty object matches whatever error object the refusal brings.
  expect(alerts).toMatchObject([{}, { httpError: { reason: 'timed out' } }, 'offline']);
  expect(opened).toEqual([]);
});
