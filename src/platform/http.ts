import { phone } from './phone';

/** The parts of a `fetch` response that a JSON request needs. */
export type HttpResponse = Pick<Response, 'ok' | 'status' | 'statusText' | 'json'>;

/**
 * Posts JSON through the phone's own network stack, to which the browser's rules for other origins (CORS) don't apply.
 * It fails if no data arrives for `silenceMs`; the caller limits the whole time.
 */
export async function postByPhone(url: string, body: object, silenceMs: number): Promise<HttpResponse> {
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
