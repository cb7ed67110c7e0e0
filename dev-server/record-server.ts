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
  /** The app's `Clock` fits, too. */
  clock?: { time(): number };
  /** The initial data. Default: the whole sample. */
  sample?: Sample;
  /** Keeps the changes for the next start. Without it, they are lost when the server ends. */
  journal?: Journal;
}

type Body = Record<string, unknown>;

interface Operation {
  /** The property of the body with the request, if it isn't the body itself. */
  envelope?: string;
  version: number | string;
  run(request: Body, refuses: Refused): Answer;
}

export function createRecordServer(options: RecordServerOptions = {}): RecordServer {
  return new RecordServer(options);
}

/** A development copy of the co-operative's record server. It runs inside a test or behind a port. */
export class RecordServer {
  private readonly clock: { time(): number };
  private readonly sample?: Sample;
  private readonly journal: Journal;
  private state!: ServerState;
  private signOn!: SignOn;
  private troubles: Trouble[] = [];
  /** Feedback from the app's users. */
  readonly feedback: Body[] = [];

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

  /** A farm document, if the user of the token may see it. */
  async document(fileId: string, token: unknown): Promise<Uint8Array> {
    if (isRefusal(this.signOn.bearer(token))) throw new TransportFailure(401, 'The token is not valid');
    const document = this.state.sample.documents[fileId];
    if (!document) throw new TransportFailure(404, `There is no document ${fileId}`);
    return document;
  }

  /** A farm's records of one channel, including removed ones. */
  records(channel: string, farmId: number): ServerRecord[] {
    return Object.values(this.state.records(channel, farmId));
  }

  /** From now on requests fail in this way, as often as `trouble` says or until `calm()`. */
  makeTrouble(trouble: Trouble): void {
    this.troubles.push({ ...trouble });
  }

  calm(): void {
    this.troubles = [];
  }

  /** Takes effect at once, also for phones that are signed in. */
  changeAccess(userName: string, access: Partial<Access>): void {
    const user = this.state.users.find((one) => one.userName === userName);
    if (!user) throw new Error(`There is no user ${userName}`);
    this.state.happened({ what: 'access', userID: user.id, access });
  }

  /** Reaches phones with their next download: `changeSettings({ minimumSupportedVersion: '1.60' })`. */
  changeSettings(settings: AppSettings): void {
    this.state.happened({ what: 'settings', settings });
  }

  /** Forgets everything but the sample. */
  startAfresh(): void {
    this.journal.empty();
    this.open();
  }

  private open(): void {
    const time = () => this.clock.time();
    this.state = new ServerState(this.sample ?? sampleAt(time()), this.journal, time);
    this.signOn = new SignOn(this.state, time);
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
        return feed(this.state, user, request as unknown as FeedRequest);
      }),
    },
    '/v2/Feed/Post': {
      version: '2',
      run: this.signedIn((user, request, refuses) => ({
        responseCode: '0',
        payload: listIn<PostedItem>(request, 'payloads').map((item) => post(this.state, user, item, refuses)),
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

/** The value as it arrives after it was sent as JSON. */
function onTheWire(value: unknown): unknown {
  return JSON.parse(JSON.stringify(value));
}
