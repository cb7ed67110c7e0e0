/*
 * Tests how feed declarations reach the device and open from there, with the fake phone standing
 * in for network and files and a stubbed fetch for the server. Dockets go in through
 * FeedStorageService, FeedDocketService names the files they ask for, and FeedDeclarationsService
 * shows them. The tests share the phone, the told list and mayUseMobileData; the hook before each
 * test clears the files and the list and signs in to farm 100. Messages and analytics events land
 * in the same list, so a test can check their order together.
 */
import { TestBed } from '@angular/core/testing';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { type FeedDocket, type FeedDocketItem } from '@/records/feed-docket';
import { downloadRequestors } from '@/server/documents/download-requestors';
import { FileDownloadService } from '@/server/documents/file-download.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FeedStorageService } from '@/server/feed/feed-storage.service';
import { type FeedUpdateType } from '@/server/transport/server-messages';
import { startOnPhone } from '@/testing/start-on-phone';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { FeedDeclarationsService } from './feed-declarations.service';
import { FeedDocketService } from './feed-docket.service';

let phone: FakePhone;
const told: string[] = [];
/**
 * The faked confirm reads this when it is called, so a test can change the answer between two
 * views.
 */
let mayUseMobileData = false;

// Started once for the whole file, which is why the network and the files are set back before each
// test.
beforeAll(async () => (phone = await startOnPhone()));
beforeEach(async () => {
  phone.network = 'wifi';
  phone.files.clear();
  told.length = 0;
  // Each download gets a new Response, since the body of a Response can be read only once.
  vi.stubGlobal('fetch', async () => new Response('%PDF-1.7'));
  await emptyDevice();
  // Has to run before anything is injected, because TestBed refuses new providers once its
  // injector exists. With useExisting the download service gets the same FeedDocketService that
  // the tests inject, and multi adds it to a list of requestors.
  TestBed.configureTestingModule({
    providers: [
      { provide: downloadRequestors, useExisting: FeedDocketService, multi: true },
      {
        provide: AlertService,
        useValue: {
          info: async (text: string) => told.push(text),
          infoOffline: async () => told.push('offline'),
          alert: async (failure: { userVisibleMessage: string }) => told.push(failure.userVisibleMessage),
          // Undefined is the answer of a user who declines or closes the dialog.
          confirm: async () => (mayUseMobileData ? { choice: 'Confirm' } : undefined),
        },
      },
      { provide: SpinnerService, useValue: { showSpinner: vi.fn(), dismissSpinner: vi.fn() } },
      { provide: FirebaseAnalyticsService, useValue: { trackEvent: (name: string) => told.push(name) } },
    ],
  });
  await signIn([{ id: 100 }]);
});
afterEach(() => vi.unstubAllGlobals());

/** By default with the declaration "1.pdf". */
const line = (id: number, but: Partial<FeedDocketItem> = {}) =>
  ({ id, isVisible: true, fileName: `${id}.pdf`, fileID: `file ${id}`, ...but }) as FeedDocketItem;
const docket = (items: FeedDocketItem[], but: Partial<FeedDocket> = {}) => ({ items, ...but }) as FeedDocket;
/**
 * Stores dockets by the same way a server message takes, so the tests cover storing and reading
 * together.
 */
const receive = (data: object | null, updateType: FeedUpdateType) =>
  TestBed.inject(FeedStorageService).storeFeed('TORV_FEED_DOCKETS', { data, updateType }, 0);
/**
 * Gives the wanted files as one text, such as "1.pdf: file 1,2.pdf: file 2", so that their order
 * counts as well.
 */
const wanted = async () =>
  (await TestBed.inject(FeedDocketService).loadWantedFiles())
    .map(({ fileName, fileId }) => `${fileName}: ${fileId}`)
    .join();

it('are wanted on the device while a docket of the user’s farms names them', async () => {
  const unfetchable = [line(4, { fileID: null }), line(5, { fileName: '../session.xml' })];
  const first = docket([line(1), line(3, { isVisible: false }), ...unfetchable]);
  // A docket that is null and a docket with a null line must not keep the others from being read.
  const odd = { none: null, empty: docket([null as unknown as FeedDocketItem]) };
  const data = {
    100: { feedDockets: { first, second: docket([line(2)]), ...odd } },
    200: { feedDockets: { other: docket([line(6)]) } },
  };
  await receive(data, 'FULL');
  expect(await wanted()).toBe('1.pdf: file 1,2.pdf: file 2');

  // An incremental update changes just the dockets it names: the first drops out as cancelled, the
  // third comes in, and the second stays though it is not mentioned.
  const cancelled = { ...first, cancelled: true };
  await receive({ 100: { feedDockets: { first: cancelled, third: docket([line(7)]) } } }, 'INCREMENTAL');
  expect(await wanted()).toBe('2.pdf: file 2,7.pdf: file 7');
  // Null says nothing.
  for (const nothing of [{ 100: { feedDockets: null } }, { 100: null }, null]) await receive(nothing, 'FULL');
  expect(await wanted()).toBe('2.pdf: file 2,7.pdf: file 7');

  // The dockets of farm 200 came with the first update and were kept, so they count as soon as the
  // user has that farm.
  await signIn([{ id: 200 }]);
  expect(await wanted()).toBe('6.pdf: file 6');
});

it('open in the shed without a connection, once they were there on Wi-Fi', async () => {
  await receive({ 100: { feedDockets: { any: docket([line(1)]) } } }, 'FULL');
  // Puts 1.pdf on the phone while it is still on Wi-Fi; the view below then needs no connection.
  await TestBed.inject(FileDownloadService).initiateBackgroundSync();
  phone.network = 'none';
  const declarations = TestBed.inject(FeedDeclarationsService);
  await declarations.view(line(1));
  expect(phone.callsTo('FileViewer')).toEqual([{ path: expect.stringMatching(/1\.pdf$/) }]);
  await declarations.view(line(2));
  await declarations.view(line(3, { fileID: null }));
  expect(told).toEqual(['FeedDocumentsViewDeclarationPdf', 'offline', 'No document available to view']);
});

it('come over mobile data only for who agrees', async () => {
  phone.network = 'cellular';
  const declarations = TestBed.inject(FeedDeclarationsService);
  // The loop assigns the module's own variable, so the same view is declined in the first round
  // and confirmed in the second.
  for (mayUseMobileData of [false, true]) await declarations.view(line(1));
  // The declined round leaves one event and shows nothing; the confirmed round counts the download
  // first and the view after it.
  expect(told).toEqual([
    'DownloadFeedDocketPdfManuallyDecline',
    'DownloadFeedDocketPdfManuallyMobile',
    'FeedDocumentsViewDeclarationPdf',
  ]);
  expect([...phone.files.keys()]).toEqual(['1.pdf']);
});
