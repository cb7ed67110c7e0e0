import { type Provider } from '@angular/core';

import { HttpFailure, HttpTransport, type TimeLimits } from '@/server/transport/http-transport';

import { type RecordServer } from '../../dev-server/record-server.ts';
import { type TransportFailure } from '../../dev-server/trouble.ts';

/** What may go wrong with a request. With 'answer lost', the server handles it, but the response doesn't arrive. */
export type Trouble = 'unreachable' | 'silent' | 'refused' | 'busy' | 'answer lost' | 'unreadable';

type Answer = (body: never) => unknown;

export interface HeldRequest {
  /** Completes when the request has reached the server. */
  readonly arrived: Promise<void>;
  /** Lets the server handle the request. */
  release(): void;
}

/**
 * Replaces the network. A test sets the responses, or passes a record server that gives them. Requests can be refused,
 * delayed or lost; a time-out happens at once.
 */
export class FakeServer implements Pick<HttpTransport, 'post'> {
  readonly requests: { path: string; body: Record<string, unknown>; timeoutMs: number; silenceMs: number }[] =
    [];
  /** No request gets through while this is set. */
  offline = false;
  /** How long it takes until all of an answer is there, in milliseconds on the test's clock: `Date` must be a fake. */
  answersTake = 0;

  private readonly answers = new Map<string, Answer>();
  private readonly troubles: { path: string; trouble: Trouble }[] = [];
  private readonly held: { path: string; arrive: () => void; released: Promise<void> }[] = [];

  constructor(private readonly recordServer?: RecordServer) {}

  /** For `providers` of a test bed. */
  provide(): Provider {
    return { provide: HttpTransport, useValue: this };
  }

  /** Sets the response to all requests to a path: a value, or a function of the request. */
  answer<Body>(path: string, answer: object | ((body: Body) => unknown)): this {
    this.answers.set(path, typeof answer === 'function' ? (answer as Answer) : () => answer);
    return this;
  }

  /** Queues trouble for the next request to this path. */
  trouble(path: string, trouble: Trouble): this {
    this.troubles.push({ path, trouble });
    return this;
  }

  /** The next request to this path waits until it is released. */
  hold(path: string): HeldRequest {
    const arrival = Promise.withResolvers<void>();
    const release = Promise.withResolvers<void>();
    this.held.push({ path, arrive: arrival.resolve, released: release.promise });
    return { arrived: arrival.promise, release: release.resolve };
  }

  requestsTo(path: string): Record<string, unknown>[] {
    return this.requests.filter((request) => request.path === path).map(({ body }) => body);
  }

  async post(url: string, body: object, ...[timeoutMs, silenceMs = timeoutMs]: TimeLimits): Promise<unknown> {
    const path = url.split('/wexmoor-web').at(-1)!;
    const trouble = this.offline ? 'unreachable' : this.takeFor(path, this.troubles)?.trouble;
    if (trouble === 'unreachable') throw new HttpFailure('unreachable', url);
    if (trouble === 'silent') throw new HttpFailure('timed out', url);
    if (trouble === 'busy') throw new HttpFailure('refused', url, 503);

    const received = copy(body) as Record<string, unknown>;
    this.requests.push({ path, body: received, timeoutMs, silenceMs });
    const held = this.takeFor(path, this.held);
    held?.arrive();
    await held?.released;

    if (trouble === 'refused') throw new HttpFailure('refused', url, 500);
    const answer = this.answers.get(path) ?? ((body) => this.askRecordServer(url, body));
    const answered = copy(await answer(received as never));
    if (this.answersTake) {
      vi.setSystemTime(Date.now() + Math.min(this.answersTake, timeoutMs));
      if (this.answersTake > timeoutMs) throw new HttpFailure('timed out', url);
    }
    if (trouble === 'answer lost') throw new HttpFailure('timed out', url);
    if (trouble === 'unreadable') throw new HttpFailure('unreadable', url, 200);
    return answered;
  }

  private async askRecordServer(url: string, body: unknown): Promise<unknown> {
    if (!this.recordServer) throw new HttpFailure('refused', url, 404);
    return this.recordServer.handle(url, body).catch(({ status }: TransportFailure) => {
      if (typeof status === 'number') throw new HttpFailure('refused', url, status);
      throw new HttpFailure(status === 'silent' ? 'timed out' : 'unreachable', url);
    });
  }

  private takeFor<T extends { path: string }>(path: string, list: T[]): T | undefined {
    const index = list.findIndex((entry) => entry.path === path);
    return index < 0 ? undefined : list.splice(index, 1)[0];
  }
}

/** The value as it arrives after it was sent as JSON. */
function copy(value: unknown): unknown {
  return JSON.parse(JSON.stringify(value ?? null));
}
