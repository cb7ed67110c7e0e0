/*
 * Tests syncing against a fake server, with navigation and the spinner replaced. The tests judge
 * it by the alerts that were opened, the number of feed downloads and the time of the last sync.
 * Logging on before each test makes the first download, so counts start at one.
 */
import { TestBed } from '@angular/core/testing';

import { appConfig } from '@/core/configuration/app-config';
import { AppVersionService } from '@/core/device/app-version.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { type Notice } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { LogonService } from '@/server/session/logon.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { FakeServer } from '@/testing/fake-server';
import { emptyDevice } from '@/testing/signed-in';

import { createRecordServer } from '../../../dev-server/record-server.ts';
import { DiaryService } from './diary.service';
import { SyncService } from './sync.service';

const { messages } = appConfig;
let server: FakeServer;
let told: string[];
/** Of a save that is under way. */
const dismissSpinner = vi.fn();
const sync = () => TestBed.inject(SyncService).sync();
const lastSync = async () => (await TestBed.inject(DiaryService).loadDiary()).lastSync!;
const downloads = () => server.requestsTo('/v2/Feed/List').length;

beforeEach(async () => {
  told = [];
  server = await emptyDevice(new FakeServer(createRecordServer()));
  TestBed.configureTestingModule({
    providers: [
      {
        provide: NavigationService,
        useValue: {
          // Alerts arrive here as modals, and only their message is kept.
          openModal: async (_: string, notice: Notice) => void told.push(notice.modalMessage as string),
        },
      },
      { provide: SpinnerService, useValue: { dismissSpinner } },
    ],
  });
  await TestBed.inject(AppVersionService).initialize();
  await TestBed.inject(LogonService).logon('sam', 'willow');
});
afterEach(() => {
  // The spinner may belong to a save, so no sync may take it away, whatever its outcome.
  expect(dismissSpinner).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});

it('waits for a refresh that is under way, and shares its outcome', async () => {
  const before = await lastSync();
  // Holding the answer keeps the refresh under way until the sync has joined it.
  const answer = server.hold('/v2/Feed/List');
  const refreshing = TestBed.inject(RefreshService).refresh();
  await answer.arrived;
  const syncing = sync();
  // The flag is not set at once, because the sync first waits to learn whether the phone is
  // offline.
  await vi.waitFor(() => expect(TestBed.inject(SyncService).isSyncing()).toBe(true));
  answer.release();
  await Promise.all([refreshing, syncing]);
  // One download from the logon and one that refresh and sync share.
  expect(downloads()).toBe(2);
  expect(await lastSync()).toBeGreaterThan(before);
  expect(TestBed.inject(SyncService).isSyncing()).toBe(false);
  expect(told).toEqual([]);
});

it('tells once that the server did not answer', async () => {
  const before = await lastSync();
  server.trouble('/v2/Feed/List', 'silent');
  await Promise.all([sync(), sync()]);
  expect(told).toEqual([messages.serviceUnavailable]);
  expect(await lastSync()).toBe(before);
  // The earlier run is over, so this one starts afresh. It adds no alert, which means that its
  // data arrived.
  await sync();
  expect(told).toHaveLength(1);
});

it('asks nobody while the phone is offline', async () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await sync();
  expect(told).toEqual([messages.deviceOffline]);
  // Just the download of the logon.
  expect(downloads()).toBe(1);
});

it('tells nothing to a user who has left meanwhile', async () => {
  const answer = server.hold('/v2/Feed/List');
  const syncing = sync();
  await answer.arrived;
  // Leaves while the download is held, so the sync finds no session once it goes on.
  await TestBed.inject(UserSessionService).logout(true, null, false);
  answer.release();
  await syncing;
  expect(told).toEqual([]);
});
