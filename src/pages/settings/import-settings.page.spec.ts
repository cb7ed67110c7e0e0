/*
 * Runs the import settings page inside a started test app with a fake server, and checks which
 * requests a visit sends and which messages it shows. `open` signs in and pushes the page above a
 * plain settings page, `tap` answers its questions, and `save` waits for the outcome. The fake
 * server and the list of messages are shared by the tests and made anew before each one. A test
 * may change the server's answers after the page has opened, so that only the save is affected.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { asNew } from '@/records/merge/edit';
import { type FarmProviderConfig } from '@/records/farm-summary';
import { FarmService } from '@/server/farm-data/farm.service';
import { type FakeServer } from '@/testing/fake-server';
import { button } from '@/testing/fields';
import { providePages, startTestApp } from '@/testing/pages';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { halfDay, nowIs, treated } from '@/testing/treatments';

import { ImportSettingsPage } from './import-settings.page';

@Component({ selector: 'page-settings', template: 'settings' })
class SettingsPage extends Page {}

/**
 * The clock is fixed to this afternoon, while `today` is the morning half-day. "all NO" is
 * expected to send the latter.
 */
const now = nowIs('5 Jun 16:30');
const today = halfDay('5 Jun AM');
const path = '/v2/Feed/Post';
let server: FakeServer;
let told: string[];

beforeEach(async () => {
  // A new array, so that late messages of an earlier test aren't counted.
  const heard: string[] = (told = []);
  // Keeps the text meant for the user. An error without such a text is kept as 'unexpected', so
  // tests can tell the two apart.
  const tell = async (error: { userVisibleMessage?: string }) =>
    void heard.push(error.userVisibleMessage ?? 'unexpected');
  server = await emptyDevice();
  // Refuses the feed's list, with the same code that a test below uses for a refused request. What
  // the page shows after a save can't come from there.
  server.answer('/v2/Feed/List', { responseCode: '-9' });
  TestBed.configureTestingModule({
    providers: [
      providePages({
        SettingsLandingPage: { SettingsLandingPage: SettingsPage },
        ImportSettingsPage: { ImportSettingsPage },
      }),
      { provide: Clock, useValue: { time: () => now.time, now: () => now } },
      {
        provide: AlertService,
        useValue: {
          alert: tell,
          info: (userVisibleMessage: string) => tell({ userVisibleMessage }),
          customAlert: async ({ modalTitle }: { modalTitle: string }) => void heard.push(modalTitle),
        },
      },
    ],
  });
});

/**
 * Farm 100 is opened with the given settings. Farm 200 has none and is there to be switched to.
 * Without `saved`, farm 100 was never set up for imports.
 */
async function open(saved?: FarmProviderConfig) {
  const configuredProviders = saved && { 'MINDA Live': saved };
  await signIn([{ id: 100, configuredProviders }, { id: 200 }]);
  const fixture = await startTestApp();
  const navigation = TestBed.inject(NavigationService);
  await navigation.setRoot('SettingsLandingPage');
  await navigation.push('ImportSettingsPage');
  await fixture.whenStable();
  // The settings page is the root, so a length of 2 means that the import page is still open, and
  // 1 that it has left.
  const isOpen = () => navigation.getActiveNavController().length() > 1;
  /** "all NO": the second question's answer. */
  const tap = async (answers: string) => {
    // An empty string splits into one empty answer, which the filter drops, so '' taps nothing.
    // 'YES, all NO' becomes two taps, the first on question 0 and the second on question 1.
    for (const answer of answers.split(', ').filter(Boolean)) {
      const place = answer.startsWith('all') ? 1 : 0;
      // The second one comes when the farm's settings are known.
      const group = await vi.waitFor(() => document.querySelectorAll('app-on-off')[place] ?? expect.fail());
      // `button` is given an object with just a native element, which limits its search to this
      // one question. Both questions have a YES and a NO.
      button({ nativeElement: group } as never, answer.replace('all ', '')).click();
      await fixture.whenStable();
    }
  };
  const save = async () => {
    button(fixture, 'Save').click();
    // A save ends either with the page closed or with a message. Waiting for only one of them
    // would hang in tests that expect the other.
    await vi.waitFor(() => expect(!isOpen() || told.length).toBeTruthy());
  };
  return { isOpen, tap, save };
}

/**
 * The defaults describe an import that is on; `null` as the date means all records.
 */
const since = (minimumTreatmentStartDate: number | null, enabled = true) => ({
  enabled,
  minimumTreatmentStartDate,
});
const earlier = halfDay('1 May AM');

// `undefined` in the last column means that no request is sent. With 0 saved and nothing tapped,
// the page compares null with `0 || null`, finds no change and just closes. 'YES, all NO, NO' on a
// new farm ends as off without a date, which is where it began. 'all YES, all NO' sends today,
// because the earlier date isn't brought back once it was given up.
it.each<[FarmProviderConfig | undefined, string, FarmProviderConfig | undefined]>([
  [undefined, '', undefined],
  [undefined, 'YES', since(null)],
  [undefined, 'YES, all NO', since(today)],
  [undefined, 'YES, all NO, NO', undefined],
  [since(earlier), '', undefined],
  [since(0), '', undefined],
  [since(earlier), 'YES, all NO', undefined],
  [since(earlier), 'all YES', since(null)],
  [since(earlier), 'all YES, all NO', since(today)],
  [since(earlier), 'NO', since(null, false)],
])('was set to %j: after "%s" the server is sent %j', async (saved, answers, sent) => {
  const { isOpen, tap, save } = await open(saved);
  await tap(answers);
  await save();
  expect(isOpen()).toBe(false);
  const objects = server
    .requestsTo(path)
    .map(({ payloads }) => (payloads as { method: { object: object } }[])[0].method.object);
  // Compares the whole list, so a second request for the same save would fail the test too.
  expect(objects).toEqual(sent ? [{ provider: 'MINDA Live', idFarmLogical: 100, ...sent }] : []);
});

// The second visit must start from off. If it still started from the settings at sign-in, which
// were on, YES would be no change and the second request, with `true`, would be missing.
it('shows what the server has taken when it is opened again, though no news came after it', async () => {
  const { isOpen, tap, save } = await open(since(null));
  await tap('NO');
  await save();
  await TestBed.inject(NavigationService).push('ImportSettingsPage');
  await tap('YES');
  await save();
  const enabled = server
    .requestsTo(path)
    .map(
      ({ payloads }) => (payloads as { method: { object: FarmProviderConfig } }[])[0].method.object.enabled,
    );
  expect([enabled, isOpen()]).toEqual([[false, true], false]);
});

// The imported treatment is saved while farm 100 is still current, so the page finds data for that
// farm and shows no message. Only then is farm 200 selected, and the request must still name farm
// 100.
it('belongs to the farm that it was opened for', async () => {
  const farmService = TestBed.inject(FarmService);
  const { tap, save } = await open();
  await farmService.save('animalTreatments', asNew(treated('7', { externalProvider: 'MINDA Live' })));
  await farmService.selectFarmById(200);
  await tap('YES');
  await save();
  expect(JSON.stringify(server.requestsTo(path).at(-1))).toContain('"idFarmLogical":100');
  expect(told).toEqual([]);
});

// The page closes before it looks for imported treatments, so `save` can return before the message
// is there. That is why the test waits once more.
it('says where nothing has come yet', async () => {
  const { tap, save } = await open();
  await tap('YES');
  await save();
  await vi.waitFor(() => expect(told).toEqual(['OOPS']));
});

// Trouble starts after the answer and just before the save, so opening the page isn't disturbed.
// Each case expects 'unexpected', which stands for an error without a text for the user. The
// page's own notice for an offline device would be recorded with its text instead.
it.each<[string, () => void, string]>([
  ['refuses the request', () => server.answer(path, { responseCode: '-9' }), 'unexpected'],
  [
    'refuses the setting',
    () => server.answer(path, { responseCode: '0', payload: [{ successful: false }] }),
    'unexpected',
  ],
  ['cannot be reached', () => (server.offline = true), 'unexpected'],
])('stays open with its answers when the server %s', async (_, trouble, message) => {
  const { isOpen, tap, save } = await open();
  await tap('YES');
  trouble();
  await save();
  expect([isOpen(), told]).toEqual([true, [message]]);
});
