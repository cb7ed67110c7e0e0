/*
 * Downloads and deletes documents on a fake phone, with `fetch` stubbed as the server. The tests
 * share one phone, whose `files` map shows what is in the data folder, so each has to leave that
 * map empty for the next.
 */
import { startOnPhone } from '@/testing/start-on-phone';

import { type FakePhone } from '../../e2e/phone/fake-phone.ts';
import { deleteDocument, downloadDocument } from './documents';

const url = 'https://records.example/pdf?fileID=7';
const token = { token: 'session' };

describe('documents', () => {
  let phone: FakePhone;
  beforeAll(async () => (phone = await startOnPhone()));
  afterEach(() => vi.unstubAllGlobals());

  it('come with the headers they need, and go when nobody wants them', async () => {
    const server = vi.fn(async () => new Response('%PDF-1.7'));
    vi.stubGlobal('fetch', server);
    await downloadDocument(url, token, 'practices.pdf', 1000);
    expect(server).toHaveBeenCalledWith(url, expect.objectContaining({ method: 'GET', headers: token }));
    expect([...phone.files]).toEqual([['practices.pdf', btoa('%PDF-1.7')]]);
    await deleteDocument('practices.pdf');
    // No file is left by now: this passes because `deleteDocument` swallows the error for a
    // missing file.
    await deleteDocument('practices.pdf');
    expect(phone.files.size).toBe(0);
  });

  it('have their mark somewhere in the first 1,024 bytes', async () => {
    // 1,019 spaces and the 5 characters of `%PDF-` make exactly 1,024 bytes, so the mark ends on
    // the last byte that `isPdf` looks at.
    vi.stubGlobal('fetch', async () => new Response(`${' '.repeat(1019)}%PDF-1.7 ${'page '.repeat(500)}`));
    await downloadDocument(url, token, 'practices.pdf', 1000);
    expect([...phone.files.keys()]).toEqual(['practices.pdf']);
    await deleteDocument('practices.pdf');
  });

  it('leave an earlier one of their name whole until all of them has come', async () => {
    phone.files.set('practices.pdf', 'last year');
    vi.stubGlobal('fetch', async () => new Response('%PDF-1.7'));
    // Writing `practices.pdf.new` fails, so the rename that would replace the old file is never
    // reached.
    phone.refuse('Filesystem', 'writeFile', 'No space left on device');
    await expect(downloadDocument(url, token, 'practices.pdf', 1000)).rejects.toThrow('No space');
    expect([...phone.files]).toEqual([['practices.pdf', 'last year']]);
    phone.accept();
    phone.files.clear();
  });

  it.each([
    ['refused', async () => new Response('Gone', { status: 404 })],
    ['an explanation instead of a document', async () => Response.json({ error: 'expired' })],
    ['being mended', async () => new Response('<!doctype html><title>Down for maintenance</title>')],
    ['sending nothing', async () => new Response('')],
    ['too slow', () => new Promise<Response>((answer) => setTimeout(answer, 100, new Response('%PDF-')))],
  ])('leave nothing behind when the server is %s', async (_, answer) => {
    vi.stubGlobal('fetch', answer);
    await expect(downloadDocument(url, token, 'practices.pdf', 50)).rejects.toThrow();
    // The slow answer carries the mark but takes 100 ms, while the download gives up after 50.
    // This wait lets it arrive before the check that nothing was written.
    await new Promise((later) => setTimeout(later, 100));
    expect(phone.files.size).toBe(0);
  });
});
