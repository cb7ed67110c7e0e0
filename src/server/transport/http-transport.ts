import { inject, Injectable } from '@angular/core';

import { type HttpResponse, postByPhone } from '@/platform/http';
import { PlatformService } from '@/platform/platform.service';

/** Why a request has no usable response. After a time-out, the server may have carried it out all the same. */
export type HttpFailureReason = 'unreachable' | 'timed out' | 'refused' | 'unreadable';

export class HttpFailure extends Error {
  constructor(
    readonly reason: HttpFailureReason,
    readonly url: string,
    readonly status = 0,
    readonly statusText = '',
  ) {
    super(`Request ${reason}: ${url}`);
  }
}

/** The server takes nothing for a while, whatever it is sent. */
const busyStatuses = [429, 503];

/** True if the server has responded with an error that may be about what it was sent. */
export function isRefusal(failure: unknown): boolean {
  return (
    failure instanceof HttpFailure && failure.reason === 'refused' && !busyStatuses.includes(failure.status)
  );
}

/** In milliseconds: for the whole request, and for the time in which no data arrives, if that is shorter. */
export type TimeLimits = [total: number, silence?: number];

/** Posts JSON and returns the JSON response; every failure is an `HttpFailure`. Tests replace it with a `FakeServer`. */
@Injectable({ providedIn: 'root' })
export class HttpTransport {
  private readonly platformService = inject(PlatformService);

  async post(url: string, body: object, ...[total, silence = 2 * total]: TimeLimits): Promise<unknown> {
    const controller = new AbortController();
    const timedOut = new Promise<never>((_, reject) => {
      controller.signal.addEventListener('abort', () => reject(new HttpFailure('timed out', url)));
    });
    const abortAfter = (time: number) => setTimeout(() => controller.abort(), time);
    const totalTimer = abortAfter(total);
    let silenceTimer: ReturnType<typeof setTimeout> | undefined;
    const restartSilence = () => {
      clearTimeout(silenceTimer);
      silenceTimer = abortAfter(silence);
    };
    const request = this.platformService.useNativeHttp()
      ? postByPhone(url, body, silence)
      : postByWebView(url, body, controller.signal, restartSilence);
    return Promise.race([readJson(url, request), timedOut]).finally(() => {
      clearTimeout(totalTimer);
      clearTimeout(silenceTimer);
    });
  }
}

async function postByWebView(
  url: string,
  body: object,
  signal: AbortSignal,
  onData: () => void,
): Promise<HttpResponse> {
  onData();
  const headers = { 'Content-Type': 'application/json' };
  const response = await fetch(url, { method: 'POST', headers, body: JSON.stringify(body), signal });
  const monitor = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(chunk, output) {
      onData();
      output.enqueue(chunk);
    },
  });
  return new Response(response.body?.pipeThrough(monitor), response);
}

async function readJson(url: string, request: Promise<HttpResponse>): Promise<unknown> {
  const response = await request.catch(() => {
    throw new HttpFailure('unreachable', url);
  });
  if (!response.ok) throw new HttpFailure('refused', url, response.status, response.statusText);
  return response.json().catch(() => {
    throw new HttpFailure('unreadable', url, response.status);
  });
}
