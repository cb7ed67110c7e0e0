import { Injectable } from '@angular/core';

/** Why a request has brought no answer. After a time-out the server may still have done what it was asked for. */
export type HttpFailureKind = 'unreachable' | 'timed out' | 'refused' | 'unreadable';

export class HttpFailure extends Error {
  constructor(
    readonly kind: HttpFailureKind,
    readonly url: string,
    readonly status = 0,
    readonly statusText = '',
  ) {
    super(`Request ${kind}: ${url}`);
  }
}

/** One JSON request and its JSON answer; every failure is an `HttpFailure`. Tests put a `FakeServer` in its place. */
@Injectable({ providedIn: 'root' })
export class HttpTransport {
  async post(url: string, body: object, timeoutMs: number): Promise<unknown> {
    const limit = AbortSignal.timeout(timeoutMs);
    const tooLate = new Promise<never>((_, reject) => {
      limit.addEventListener('abort', () => reject(new HttpFailure('timed out', url)), { once: true });
    });
    return Promise.race([throughWeb(url, body, limit), tooLate]);
  }
}

async function throughWeb(url: string, body: object, signal: AbortSignal): Promise<unknown> {
  const request = {
    method: 'POST',
    body: JSON.stringify(body),
    headers: { 'Content-Type': 'application/json' },
    signal,
  };
  const answer = await fetch(url, request).catch(() => {
    throw new HttpFailure('unreachable', url);
  });
  if (!answer.ok) throw new HttpFailure('refused', url, answer.status, answer.statusText);
  return answer.json().catch(() => {
    throw new HttpFailure('unreadable', url, answer.status);
  });
}
