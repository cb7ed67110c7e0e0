import { ServerState, type UserEntry } from './server-state.ts';
import { feed, type FeedRequest } from './feed.ts';
import { type AppSettings, type Journal, memoryJournal } from './journal.ts';
import type { ServerRecord } from './record-kinds.ts';
import type { Access, Sample } from './sample/sample.ts';
import { sampleAt } from './sample/whole-sample.ts';
import { type Answer, isRefusal, SignOn } from './sign-on.ts';
import { inTrouble, TransportFailure, type Trouble } from './trouble.ts';
import { post, type PostedItem, type Refused } from './upserts.ts';

export interface RecordServerOptions {
  /** The app's own `Clock` serves too. */
  clock?: { time(): number };
  /** What the server begins with; the whole sample when none is given. */
  sample?: Sample;
  /** Remembers what happened for the next start; without one the server forgets it all when it ends. */
  journal?: Journal;
}

type Body = Record<string, unknown>;

interface Operation {
  /** The property of the body that holds the request, where it is not the body itself. */
  envelope?: string;
  version: number | string;
  run(request: Body, refuses: Refused): Answer;
}

export function createRecordServer(options: RecordServerOptions = {}): RecordServer {
  return new RecordServer(options);
}

/** The co-operative's record server as the app knows it. It runs inside a test as well as behind a port. */
export class RecordServer {
  private readonly clock: { time(): number };
  private readonly sample?: Sample;
  private readonly journal: Journal;
  private books!: ServerState;
  private signOn!: SignOn;
  private troubles: Trouble[] = [];
  /** What people told the co-operative. */
  readonly feedback: Body[] = [];
  /** The registrations for push messages, the latest last. */

  constructor({ clock = { time: Date.now }, sample, journal = memoryJournal() }: RecordServerOptions) {
    this.clock = clock;
    this.sample = sample;
    this.journal = journal;
    this.open();
  }

  /**
   * Answers a request as the network would bring it. `address` may be whole or just what follows the base path
   * ("/v2/Feed/List"). Fails with a `TransportFailure` where a phone would get no usable answer.
   */
  async handle(address: string, body: unknown): Promise<unknown> {
    const path = address.split('/wexmoor-web').at(-1)!;
    const trouble = this.nextTrouble(path);
    const refuses = trouble?.what === 'refuse-records' ? (trouble.identities ?? 'all') : [];
    return onTheWire(await inTrouble(trouble, () => this.answer(path, onTheWire(body) as Body, refuses)));
  }

  /** A farm document, for who may see it. */
  async document(fileId: string, token: unknown): Promise<Uint8Array> {
    if (isRefusal(this.signOn.bearer(token))) throw new TransportFailure(401, 'The token is not valid');
    const document = this.books.sample.documents[fileId];
    if (!document) throw new TransportFailure(404, `There is no document ${fileId}`);
    return document;
  }

  /** What the server holds of a farm on a channel, removed records included. */
  records(channel: string, farmId: number): ServerRecord[] {
    return Object.values(this.books.records(channel, farmId));
  }

  /** Requests go wrong from now on, until it has happened often enough or all is calm again. */
  makeTrouble(trouble: Trouble): void {
    this.troubles.push({ ...trouble });
  }

  calm(): void {
    this.troubles = [];
  }

  /** Takes effect at once, also for phones that are signed in. */
  changeAccess(userName: string, access: Partial<Access>): void {
    const user = this.books.users.find((one) => one.userName === userName);
    if (!user) throw new Error(`There is no user ${userName}`);
    this.books.happened({ what: 'access', userID: user.id, access });
  }

  /** Reaches phones with their next download: `changeSettings({ minimumSupportedVersion: '1.60' })`. */
  changeSettings(settings: AppSettings): void {
    this.books.happened({ what: 'settings', settings });
  }

  /** Forgets everything but the sample. */
  startAfresh(): void {
    this.journal.empty();
    this.open();
  }

  private open(): void {
    const time = () => this.clock.time();
    this.books = new ServerState(this.sample ?? sampleAt(time()), this.journal, time);
    this.signOn = new SignOn(this.books, time);
    this.calm();
  }

  private nextTrouble(path: string): Trouble | undefined {
    const trouble = this.troubles.find((one) => (one.path ?? path) === path);
    if (trouble?.times && !--trouble.times) this.troubles = this.troubles.filter((one) => one !== trouble);
    return trouble;
  }

  private answer(path: string, body: Body, refuses: Refused): Answer {
    const operation = this.operations[path];
    if (!operation) throw new TransportFailure(404, `There is no ${path}`);
    const request = (operation.envelope ? body[operation.envelope] : body) as Body | undefined;
    if (!request) throw new TransportFailure(400, `${path} needs a ${operation.envelope}`);
    const { clientType, appVersion, interfaceVersion } = request;
    if (clientType !== 'TORV_QL_APP' || !appVersion || interfaceVersion !== operation.version) {
      const got = JSON.stringify({ clientType, appVersion, interfaceVersion });
      throw new TransportFailure(
        400,
        `${path} takes the app's clientType, appVersion and interfaceVersion, not ${got}`,
      );
    }
    return operation.run(request, refuses);
  }

  private readonly operations: Record<string, Operation> = {
    '/Logon': { envelope: 'logonRequest', version: 1, run: (request) => this.signOn.logon(request) },
    '/LogonWithOneTimePassword': {
      envelope: 'logonRequest',
      version: 1,
      run: (request) => this.signOn.logonWithOneTimePassword(request),
    },
    '/Logout': { envelope: 'LogoutRequest', version: 1, run: ({ token }) => this.signOn.logout(token) },
    '/FeedbackSubmit': {
      envelope: 'FeedbackSubmit',
      version: '1',
      run: this.signedIn((_user, request) => {
        this.feedback.push(request);
        return { responseCode: '0' };
      }),
    },
    '/v2/RegisterDevice': { version: '2', run: this.signedIn(() => ({ responseCode: '0' })) },
    '/v2/RequestOneTimePassword': {
      version: '2',
      run: this.signedIn((user) => this.signOn.requestOneTimePassword(user)),
    },
    '/v2/Feed/List': {
      version: '2',
      run: this.signedIn((user, request) => {
        listIn(request, 'channels');
        return feed(this.books, user, request as unknown as FeedRequest);
      }),
    },
    '/v2/Feed/Post': {
      version: '2',
      run: this.signedIn((user, request, refuses) => ({
        responseCode: '0',
        payload: listIn<PostedItem>(request, 'payloads').map((item) => post(this.books, user, item, refuses)),
      })),
    },
  };

  private signedIn(run: (user: UserEntry, request: Body, refuses: Refused) => Answer): Operation['run'] {
    return (request, refuses) => {
      const user = this.signOn.bearer(request['token']);
      return isRefusal(user) ? user : run(user, request, refuses);
    };
  }
}

function listIn<T>(request: Body, name: string): T[] {
  const list = request[name];
  if (!Array.isArray(list)) throw new TransportFailure(400, `The request has no list of ${name}`);
  return list;
}

/** What arrives at the other end: no reference is shared, and what JSON can't carry is gone. */
function onTheWire(value: unknown): unknown {
  return JSON.parse(JSON.stringify(value));
}
