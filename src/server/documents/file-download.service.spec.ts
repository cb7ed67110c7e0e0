/*
 * Runs the download service on a fake phone, with the real `RedPagesService` as the one requestor
 * of documents. Each test begins with no files, on Wi-Fi, signed in with farms 100 and 200, at a
 * fixed date. The stubbed `fetch` answers with a text that contains the requested URL, so the
 * content of a stored file tells which id it was fetched for. Tests publish a list of documents,
 * run a sync or a download, and compare the files left on the phone.
 */
import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { farmTime } from '@/testing/farm-time';
import { startOnPhone } from '@/testing/start-on-phone';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { downloadRequestors } from './download-requestors';
import { FileDownloadService } from './file-download.service';
import { RedPagesService } from '@/features/support/red-pages.service';
import { YourFarmPracticesPage } from '@/pages/support/your-farm-practices.page';

describe('farm documents on a phone', () => {
  let phone: FakePhone;
  let fetchFile: ReturnType<typeof vi.fn<typeof fetch>>;
  let downloads: FileDownloadService;
  let redPages: RedPagesService;

  beforeAll(async () => (phone = await startOnPhone()));
  beforeEach(async () => {
    // The phone lasts for the whole suite, so what a test changes on it is put back here.
    phone.network = 'wifi';
    phone.files.clear();
    fetchFile = vi.fn<typeof fetch>(async (url) => new Response(`%PDF-1.7 ${String(url)}`));
    vi.stubGlobal('fetch', fetchFile);

    await emptyDevice();
    // `useExisting` makes the requestor the same instance as `redPages` below.
    const requestor = { provide: downloadRequestors, useExisting: RedPagesService, multi: true };
    TestBed.configureTestingModule({ providers: [requestor] });
    // On this date the season that started in 2026 is the current one, and documents of 2025 are
    // out of date.
    vi.spyOn(TestBed.inject(Clock), 'time').mockReturnValue(farmTime('2026-08-01'));
    await signIn([{ id: 100 }, { id: 200 }]);
    downloads = TestBed.inject(FileDownloadService);
    redPages = TestBed.inject(RedPagesService);
  });
  // Without this, the stubbed `fetch` would outlive the suite.
  afterEach(() => vi.unstubAllGlobals());

  /** One document for each farm, of these seasons. */
  const publish = (seasons: Record<number, number>) => {
    // For example, `{ 100: 2026 }` becomes an entry under farm 100 with the id "id of 100", the
    // name "100.pdf" and the season 2026.
    const documents = Object.entries(seasons).map(([farm, seasonStartYear]) => {
      return [farm, { fileID: `id of ${farm}`, fileName: `${farm}.pdf`, seasonStartYear }];
    });
    const value = { documents: Object.fromEntries(documents) };
    return TestBed.inject(SessionStorageService).saveValue('feed:TORV_RED_PAGES_PDF:', value);
  };
  const files = () => [...phone.files.keys()].sort();
  const shownLast = () => {
    // Takes the file name from the path last given to the viewer, decodes that file from base64
    // and returns what follows `fileID=`. The id is still URL-encoded there: "id of 100" comes
    // back as "id%20of%20100".
    const { path } = phone.callsTo('FileViewer').at(-1) as { path: string };
    return atob(phone.files.get(path.split('/').at(-1)!)!).split('fileID=')[1];
  };

  it('follow what the farms have this season', async () => {
    // Just 100.pdf is wanted: the document of 200 is from last season, and 300 isn't one of the
    // user's farms.
    await publish({ 100: 2026, 200: 2025, 300: 2026 });
    await downloads.initiateBackgroundSync();
    expect(files()).toEqual(['100.pdf']);
    const [url, request] = fetchFile.mock.calls[0];
    expect(url).toMatch(/\/wexmoor-web\/v2\/salesforce\/getPdf\?fileID=id%20of%20100$/);
    expect(request?.headers).toMatchObject({ Accept: 'application/pdf', token: 'token of 7' });
    expect(await redPages.loadPdfStatus()).toEqual({ isPdfSubmitted: true, isPdfDownloaded: true });

    // Deleting doesn't need Wi-Fi but downloading does: 100.pdf goes, and 200.pdf, though wanted
    // now, doesn't come.
    phone.network = 'cellular';
    await publish({ 100: 2025, 200: 2026 });
    await downloads.initiateBackgroundSync();
    expect(files()).toEqual([]);
    expect(await redPages.loadPdfStatus()).toEqual({ isPdfSubmitted: false, isPdfDownloaded: false });
    await expect(redPages.openPdfInViewer()).rejects.toMatchObject({
      userVisibleMessage: 'No document available to view',
    });
  });

  it('can be read on a page that was open when they came', async () => {
    await publish({ 100: 2026 });
    const page = TestBed.createComponent(YourFarmPracticesPage);
    const offered = () =>
      (page.nativeElement as HTMLElement).querySelector('.card .button')?.textContent.trim();
    // The page is created before the sync and never reopened, so its button has to change by
    // itself.
    await vi.waitFor(() => expect(offered()).toBe('Download'));
    await downloads.initiateBackgroundSync();
    await vi.waitFor(() => expect(offered()).toBe('View Document'));
  });

  it('stay while the server knows of no farm, and go with their own', async () => {
    await publish({ 100: 2026, 200: 2026 });
    await downloads.initiateBackgroundSync();
    // An empty farm list must not delete anything. Once the list names 200 alone, 100.pdf goes.
    await signIn([]);
    await downloads.initiateBackgroundSync();
    expect(files()).toEqual(['100.pdf', '200.pdf']);
    await signIn([{ id: 200 }]);
    await downloads.initiateBackgroundSync();
    expect(files()).toEqual(['200.pdf']);
  });

  it('arrive one by one, also when one of them does not', async () => {
    await publish({ 100: 2026, 200: 2026 });
    // The first request, for 100.pdf, fails. The sync still goes on to 200.pdf, and the next sync
    // fetches the one that is missing.
    fetchFile.mockResolvedValueOnce(new Response('', { status: 500 }));
    await downloads.initiateBackgroundSync();
    expect(files()).toEqual(['200.pdf']);
    await downloads.initiateBackgroundSync();
    expect(files()).toEqual(['100.pdf', '200.pdf']);
  });

  it('come at once for a user who waits, and none is forgotten', async () => {
    await publish({ 100: 2026, 200: 2026 });
    // Not awaited, so that the two downloads below interrupt a sync that is still running.
    const sync = downloads.initiateBackgroundSync();
    const wanted = ['docket 1.pdf', 'docket 2.pdf'];
    await Promise.all([sync, ...wanted.map((name) => downloads.downloadFile(`id of ${name}`, name))]);
    for (const name of wanted) expect(await downloads.isFileDownloaded(`id of ${name}`, name)).toBe(true);
    // Four documents are wanted in all, two by the sync and two by the user. Fewer than four
    // requests show that the sync gave way instead of finishing first.
    expect(fetchFile.mock.calls.length).toBeLessThan(4);

    fetchFile.mockRejectedValueOnce(new Error('The connection broke'));
    await expect(downloads.downloadFile('1', 'docket 3.pdf')).rejects.toMatchObject({
      userVisibleMessage: 'Download failed. Please try again later.',
    });
    expect(await downloads.isFileDownloaded('1', 'docket 3.pdf')).toBe(false);
  });

  it('are told apart by their ids, whatever their names', async () => {
    const name = 'declaration.pdf';
    // "oats" takes the plain name and "barley" gets the number 2; the second "oats" is already
    // there and adds no file.
    for (const id of ['oats', 'barley', 'oats']) await downloads.downloadFile(id, name);
    expect(files()).toEqual(['declaration 2.pdf', name]);
    for (const id of ['oats', 'barley']) {
      await downloads.viewFile(id, name);
      expect(shownLast()).toBe(id);
    }
    // A known name with a new id counts as another document, so the old one isn't shown in its
    // place.
    const notThere = { userVisibleMessage: 'No document available to view' };
    await expect(downloads.viewFile('oats, corrected', name)).rejects.toMatchObject(notThere);
  });

  it('that an earlier version has kept can be read until they come anew', async () => {
    await publish({ 100: 2026 });
    // Stored as an earlier version left them: the index holds `true` instead of an id.
    phone.files.set('100.pdf', btoa('fileID=unknown'));
    phone.files.set('200.pdf', btoa('fileID=unknown'));
    const index = { '100.pdf': true, '200.pdf': true };
    await TestBed.inject(SessionStorageService).saveValue('localDownloadedFiles', index);
    const shown: string[] = [];
    // The loop sets the phone's network. On cellular the old 100.pdf is kept and shown, while the
    // unwanted 200.pdf goes; on Wi-Fi the file is fetched anew under the same name.
    for (phone.network of ['cellular', 'wifi'] as const) {
      await downloads.initiateBackgroundSync();
      expect(files()).toEqual(['100.pdf']);
      await redPages.openPdfInViewer();
      shown.push(shownLast());
    }
    expect(shown).toEqual(['unknown', 'id%20of%20100']);
  });

  it("can't take the place of the app's own files", async () => {
    for (const name of ['fileStorage.json', '../shared_prefs/session.xml']) {
      await expect(downloads.downloadFile('1', name)).rejects.toBeDefined();
    }
    // Being rejected isn't enough: nothing may have been written either.
    expect(files()).toEqual([]);
  });
});
