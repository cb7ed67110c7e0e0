import { HttpFailure, type HttpTransport } from '@/server/transport/http-transport';
import {
  type FeedListResponse,
  type FeedPostResponse,
  type FeedPostPayload,
  sessionRefused,
} from '@/server/transport/server-messages';

import { identityOf, type ServerRecord } from '../../../dev-server/record-kinds.ts';
import { type RecordServer } from '../../../dev-server/record-server.ts';
import { long, type Run, type Scheduler } from './scheduler';
import { type SavedRecord } from './record-log';
import { type SaveLog } from './save-log';

/** What may happen to the next request of a device. */
export type Mishap =
  | 'all refused'
  | 'records refused'
  | 'last refused'
  | 'answer lost'
  | 'silent'
  | 'late'
  | 'slow'
  | 'fault'
  | 'said too little';

interface Outcome {
  answer(): unknown;
  /** How long it is on its way. */
  turns?: number;
}

/** The way between a device and the server, with all that can go wrong on it. */
export class Connection {
  broken = false;
  /** News take up to 15 seconds, and a post half a minute. A fault of the server is about no record. */
  poor = false;
  readonly mishaps: Mishap[] = [];
  /** Counts the requests of which the server has not taken all records. */
  refusals = 0;
  /** Since when news was asked for; nothing for all there is. */
  readonly downloads: unknown[] = [];
  /** What the server doesn't take until the connection is mended. */
  private readonly unwanted = new Set<string>();
  private onDelayed?: () => void;
  /** Tokens of sessions that the server has ended. */
  readonly refusedTokens = new Set<unknown>();

  constructor(
    private readonly name: string,
    private readonly scheduler: Scheduler,
    private readonly server: RecordServer,
    private readonly saveLog: SaveLog,
  ) {}

  mend() {
    this.broken = this.poor = false;
    this.mishaps.length = 0;
    this.unwanted.clear();
  }

  /** Completes when the server has answered the next request; the answer takes long to arrive. */
  delayNext(): Promise<void> {
    this.mishaps.unshift('slow');
    return new Promise((resolve) => (this.onDelayed = resolve));
  }

  /** For one run of the app. */
  transport(run: Run): Pick<HttpTransport, 'post'> {
    return {
      post: async (url, body, limit) => {
        const text = JSON.stringify(body);
        const asked = this.scheduler.time;
        const isPost = payloadsOf(body).length > 0;
        const delay = this.poor ? this.scheduler.pace.between(0, 3) * (isPost ? 9000 : 4500) : 0;
        const isLate = delay > limit;
        if (isLate) this.mishaps.unshift('late');
        const wait = async () =>
          delay && !isLate ? this.scheduler.after(delay, run, () => undefined) : undefined;
        // Records are long on their way to the server, and news on its way back.
        if (isPost) await wait();
        const request = () => this.request(url, JSON.parse(text));
        const { answer, turns } = await this.scheduler.turn(run, request, 1, 'connection');
        if (!isPost) await wait();
        const arrive = () => {
          if (this.scheduler.time - asked > limit) throw new HttpFailure('timed out', url);
          return answer();
        };
        return this.scheduler.turn(run, arrive, turns, 'connection');
      },
    };
  }

  private async request(url: string, body: object): Promise<Outcome> {
    const fail = (kind: HttpFailure['reason']) => ({
      answer: () => {
        throw new HttpFailure(kind, url, this.poor ? 503 : 500);
      },
      turns: kind === 'timed out' ? long : 1,
    });
    if (this.broken) return fail('unreachable');
    for (const record of posted(body)) this.saveLog.note('sent', record);

    if ('updatedSinceDate' in body) this.downloads.push(body.updatedSinceDate);
    const isPost = payloadsOf(body).length > 0;
    const mishap = this.meetMishap(isPost);
    const saves = posted(body).map(({ save }) => save);
    this.scheduler.log?.push(`${this.name} asks ${url.split('/').at(-1)} ${saves} ${mishap ?? ''}`);
    if (mishap === 'late') void this.scheduler.turn({ killed: false }, () => this.ask(url, body), long);
    if (mishap === 'silent' || mishap === 'late') return fail('timed out');
    if (mishap === 'fault') return fail('refused');
    if (mishap === 'last refused') {
      const [{ channel, method }] = payloadsOf(body).slice(-1);
      for (const record of recordsOf({ method }))
        this.unwanted.add(identityOf(channel, record as ServerRecord)!);
    }
    if (mishap === 'all refused') this.server.makeTrouble({ what: 'refuse', times: 1 });
    else if (mishap === 'records refused') this.server.makeTrouble({ what: 'refuse-records', times: 1 });
    else if (isPost && this.unwanted.size) {
      this.server.makeTrouble({ what: 'refuse-records', identities: [...this.unwanted], times: 1 });
    }
    const answer = await this.ask(url, body);
    if (mishap === 'answer lost') return fail('unreachable');
    if (mishap === 'said too little') return { answer: () => abridged(answer as Partial<FeedListResponse>) };
    if (mishap !== 'slow') return { answer: () => answer };
    this.onDelayed?.();
    return { answer: () => answer, turns: long };
  }

  /** Only records can be refused. */
  private meetMishap(isPost: boolean): Mishap | undefined {
    const next = this.mishaps.findIndex((mishap) => isPost || !mishap.endsWith('refused'));
    return next < 0 ? undefined : this.mishaps.splice(next, 1)[0];
  }

  private async ask(url: string, body: object): Promise<unknown> {
    const answer = (await this.server.handle(url, body)) as Partial<FeedPostResponse>;
    const refused = payloadsOf(body).filter((_, index) => !answer.payload?.[index].successful);
    if (answer.responseCode === sessionRefused) this.refusedTokens.add((body as { token?: string }).token);
    else if (refused.length) {
      this.refusals++;
      for (const record of refused.flatMap(recordsOf)) this.saveLog.note('refused', record);
    }
    for (const { result } of answer.payload ?? []) {
      const copies = (result?.objects ?? [result?.object]) as (SavedRecord | undefined)[];
      for (const copy of copies) if (copy) this.saveLog.taken(this.name, copy);
    }
    return answer;
  }
}

/**
 * News without a word that it is news, null in the place of some, and records without some of what was sent. What is
 * asked for before an edit comes as it is: there, null for a list says that nobody has changed it.
 */
function abridged({ feeds, ...answer }: Partial<FeedListResponse>): unknown {
  const channels = Object.entries(feeds ?? {});
  const isWhole = channels.length > 10;
  const news = channels.map(([channel, feed], index) => [
    channel,
    index % 3 || !isWhole ? { data: feed?.data } : null,
  ]);
  return JSON.parse(JSON.stringify({ ...answer, feeds: Object.fromEntries(news) }), (field, value) =>
    ['milkingWithholdingPeriod', 'treatmentDoses'].includes(field) && 'payload' in answer ? undefined : value,
  );
}

function payloadsOf(body: object): FeedPostPayload[] {
  return (body as { payloads?: FeedPostPayload[] }).payloads ?? [];
}

function recordsOf({ method }: Pick<FeedPostPayload, 'method'>): SavedRecord[] {
  return (method.objects ?? [method.object]) as SavedRecord[];
}

function posted(body: object): SavedRecord[] {
  return payloadsOf(body).flatMap(recordsOf);
}
