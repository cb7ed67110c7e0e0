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

/** The request has reached the server, which has answered with an error. */
export function isRefusal(failure: unknown): boolean {
  return failure instanceof HttpFailure && failure.kind === 'refused';
}

/** In milliseconds. Silence has a limit of its own only where it comes before that of the whole request. */
export type TimeLimits = [whole: number, silence?: number];

/** One JSON request and its JSON answer; every failure is an `HttpFailure`. Tests put a `FakeServer` in its place. */
@Injectable({ providedIn: 'root' })
export class HttpTransport {
  private readonly platformService = inject(PlatformService);

  async post(url: string, body: object, ...[whole, silence = 2 * whole]: TimeLimits): Promise<unknown> {
    const end = new AbortController();
    const tooLate = new Promise<never>((_, reject) => {
      end.signal.addEventListener('abort', () => reject(new HttpFailure('timed out', url)));
    });
    const endAfter = (time: number) => setTimeout(() => end.abort(), time);
    const timer = endAfter(whole);
    let silent: ReturnType<typeof setTimeout> | undefined;
    const hear = () => {
      clearTimeout(silent);
      silent = endAfter(silence);
    };
    const request = this.platformService.useNativeHttp()
      ? postByPhone(url, body, silence)
      : postByWebView(url, body, end.signal, hear);
    return Promise.race([readJson(url, request), tooLate]).finally(() => {
      clearTimeout(timer);
      clearTimeout(silent);
    });
  }
}

async function postByWebView(
  url: string,
  body: object,
  signal: AbortSignal,
  hear: () => void,
): Promise<HttpAnswer> {
  hear();
  const headers = { 'Content-Type': 'application/json' };
  const answer = await fetch(url, { method: 'POST', headers, body: JSON.stringify(body), signal });
  const listener = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(piece, answer) {
      hear();
      answer.enqueue(piece);
    },
  });
  return new Response(answer.body?.pipeThrough(listener), answer);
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
