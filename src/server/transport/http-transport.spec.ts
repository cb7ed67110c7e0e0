import { TestBed } from '@angular/core/testing';

import { HttpTransport } from './http-transport';

const url = 'https://records.example/wexmoor-web/v2/Feed/List';
const seconds = 1000;

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** The server sends its response in pieces, each after this many seconds. */
function answerInPieces(pauses: readonly number[]) {
  const body = new ReadableStream<Uint8Array>({
    async start(answer) {
      const send = (text: string) => answer.enqueue(new TextEncoder().encode(text));
      send('[0');
      for (const pause of pauses) {
        await new Promise((resolve) => setTimeout(resolve, pause * seconds));
        send(`,${pause}`);
      }
      send(']');
      answer.close();
    },
  });
  vi.stubGlobal('fetch', async () => new Response(body));
}

it.each([
  ['goes on for as long as data arrives', Array(12).fill(25), [0, ...Array(12).fill(25)]],
  ['ends when the server has been silent for too long', [25, 31, 1], { reason: 'timed out' }],
  ['ends after a while, whatever arrives', Array(30).fill(25), { reason: 'timed out' }],
])('a long download %s', async (_, pauses, outcome) => {
  answerInPieces(pauses);
  const post = TestBed.inject(HttpTransport).post(url, {}, 600 * seconds, 30 * seconds);
  const result = post.catch((failure: unknown) => failure);
  await vi.advanceTimersByTimeAsync(800 * seconds);
  expect(await result).toMatchObject(outcome);
});
