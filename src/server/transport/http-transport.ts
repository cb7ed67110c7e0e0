import { inject, Injectable } from '@angular/core';

import { type HttpAnswer, postByPhone } from '@/platform/http';
import { PlatformService } from '@/platform/platform.service';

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
  private readonly platformService = inject(PlatformService);

  async post(url: string, body: object, timeoutMs: number): Promise<unknown> {
    const limit = AbortSignal.timeout(timeoutMs);
    const tooLate = new Promise<never>((_, reject) => {
      limit.addEventListener('abort', () => reject(new HttpFailure('timed out', url)), { once: true });
    });
    const request = this.platformService.useNativeHttp()
      ? postByPhone(url, body, timeoutMs)
      : postByWebView(url, body, limit);
    return Promise.race([readJson(url, request), tooLate]);
  }
}

function postByWebView(url: string, body: object, signal: AbortSignal): Promise<HttpAnswer> {
  const headers = { 'Content-Type': 'application/json' };
  return fetch(url, { method: 'POST', headers, body: JSON.stringify(body), signal });
}

async function readJson(url: string, request: Promise<HttpAnswer>): Promise<unknown> {
  const answer = await request.catch(() => {
    throw new HttpFailure('unreachable', url);
  });
  if (!answer.ok) throw new HttpFailure('refused', url, answer.status, answer.statusText);
  return answer.json().catch(() => {
    throw new HttpFailure('unreadable', url, answer.status);
  });
}
