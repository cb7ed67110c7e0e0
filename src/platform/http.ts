import { phone } from './phone';

/** What `fetch` would answer, as far as a JSON request needs it. */
export type HttpAnswer = Pick<Response, 'ok' | 'status' | 'statusText' | 'json'>;

/**
 * Posts JSON through the phone's own network stack, which needs no permission from the server for the page's address.
 * It gives up on a server that is silent for longer than told; whoever asked has an eye on the whole.
 */
export async function postByPhone(url: string, body: object, silenceMs: number): Promise<HttpAnswer> {
  if (!phone) throw new Error('Only a phone sends requests of its own');
  const { status, data } = await phone.CapacitorHttp.post({
    url,
    data: body,
    headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
    connectTimeout: silenceMs,
    readTimeout: silenceMs,
  });
  return {
    ok: status >= 200 && status < 300,
    status,
    statusText: '',
    json: async () => (typeof data === 'string' ? JSON.parse(data) : data),
  };
}
