/*
 * Posts through `postByPhone` on a fake iPhone, with `fetch` stubbed as the server, and checks
 * that callers read the same object whether the answer comes as JSON or as text.
 */
import { startOnPhone } from '@/testing/start-on-phone';

import { postByPhone } from './http';

const url = 'https://records.example/wexmoor-web/Logon';

describe('requests of the phone itself', () => {
  beforeAll(async () => void (await startOnPhone('ios')));
  afterEach(() => vi.unstubAllGlobals());

  // Each `Response` is made once, with the table, and its body can be read only once, so a row
  // serves a single request.
  it.each([
    ['as JSON', Response.json({ responseCode: '0' }, { status: 200 }), true],
    ['as text', new Response('{"responseCode":"0"}'), true],
    ['with a refusal', Response.json({ responseCode: '0' }, { status: 500 }), false],
  ])('read an answer that comes %s', async (_, response, ok) => {
    const server = vi.fn(async () => response);
    vi.stubGlobal('fetch', server);
    const answer = await postByPhone(url, { userName: 'jo' }, 1000);
    expect([answer.ok, answer.status, await answer.json()]).toEqual([
      ok,
      response.status,
      { responseCode: '0' },
    ]);
    expect(server).toHaveBeenCalledWith(
      url,
      expect.objectContaining({
        method: 'POST',
        body: '{"userName":"jo"}',
        headers: expect.objectContaining({ 'Content-Type': 'application/json' }),
      }),
    );
  });

  it('fail for what is no JSON only when it is read', async () => {
    vi.stubGlobal('fetch', async () => new Response('<html>'));
    // This completes although the body is HTML, because text is parsed only when `json()` is
    // called.
    const answer = await postByPhone(url, {}, 1000);
    await expect(answer.json()).rejects.toThrow();
  });
});
