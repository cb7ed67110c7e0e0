import { TestBed } from '@angular/core/testing';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { type FeedDocket, type FeedDocketItem } from '@/records/feed-docket';
import { downloadRequestors } from '@/server/documents/download-requestors';
import { FileDownloadService } from '@/server/documents/file-download.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { startOnPhone } from '@/testing/start-on-phone';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { FeedDeclarationsService } from './feed-declarations.service';
import { FeedDocketService } from './feed-docket.service';

let phone: FakePhone;
let dockets: FeedDocketService;
const told: string[] = [];
let mayUseMobileData = false;

beforeAll(async () => (phone = await startOnPhone()));
beforeEach(async () => {
  phone.network = 'wifi';
  phone.files.clear();
  told.length = 0;
  vi.stubGlobal('fetch', async () => new Response('%PDF-1.7'));
  await emptyDevice();
  TestBed.configureTestingModule({
    providers: [
      { provide: downloadRequestors, useExisting: FeedDocketService, multi: true },
      {
        provide: AlertService,
        useValue: {
          info: async (text: string) => told.push(text),
          infoOffline: async () => told.push('offline'),
          alert: async (failure: { userVisibleMessage: string }) => told.push(failure.userVisibleMessage),
          confirm: async () => (mayUseMobileData ? { choice: 'Confirm' } : undefined),
        },
      },
      { provide: SpinnerService, useValue: { showSpinner: vi.fn(), dismissSpinner: vi.fn() } },
      { provide: FirebaseAnalyticsService, useValue: { trackEvent: (name: string) => told.push(name) } },
    ],
  });
  await signIn([{ id: 100 }]);
  dockets = TestBed.inject(FeedDocketService);
});
afterEach(() => vi.unstubAllGlobals());

/** By default with the declaration "1.pdf". */
const line = (id: number, but: Partial<FeedDocketItem> = {}) =>
  ({ id, isVisible: true, fileName: `${id}.pdf`, fileID: `file ${id}`, ...but }) as FeedDocketItem;
const of = (items: FeedDocketItem[], but: Partial<FeedDocket> = {}) => ({
  feedDockets: { any: { items, ...but } as FeedDocket },
});
const wanted = async () =>
  (await dockets.loadWantedFiles()).map(({ fileName, fileId }) => `${fileName}: ${fileId}`);

it('are wanted on the device while a docket of the user’s farms names them', async () => {
  const unfetchable = [line(4, { fileID: null }), line(5, { fileName: '../session.xml' })];
  const sent = [line(1), line(2), line(3, { isVisible: false }), ...unfetchable];
  const odd = { feedDockets: { any: null, other: { items: [null] } as unknown as FeedDocket } };
  await dockets.handleFeed({ 100: of(sent), 200: of([line(6)]), 300: null, 400: odd }, 'FULL');
  expect(await wanted()).toEqual(['1.pdf: file 1', '2.pdf: file 2']);

  await dockets.handleFeed({ 100: of([line(1)], { cancelled: true }) }, 'INCREMENTAL');
  await dockets.handleFeed({ 100: of([line(7, { fileName: '2.pdf' })]) }, 'INCREMENTAL');
  await dockets.handleFeed({}, 'INCREMENTAL');
  expect(await wanted()).toEqual(['2.pdf: file 2', '2.pdf: file 7']);
  await signIn([{ id: 200 }]);
  expect(await wanted()).toEqual(['6.pdf: file 6']);

  await dockets.handleFeed(null, 'FULL');
  expect(await wanted()).toEqual(['6.pdf: file 6']);
  await dockets.handleFeed({}, 'FULL');
  expect(await wanted()).toEqual([]);
});

it('open in the shed without a connection, once they were there on Wi-Fi', async () => {
  await dockets.handleFeed({ 100: of([line(1)]) }, 'FULL');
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
  for (mayUseMobileData of [false, true]) await declarations.view(line(1));
  expect(told).toEqual([
    'DownloadFeedDocketPdfManuallyDecline',
    'DownloadFeedDocketPdfManuallyMobile',
    'FeedDocumentsViewDeclarationPdf',
  ]);
  expect([...phone.files.keys()]).toEqual(['1.pdf']);
});
