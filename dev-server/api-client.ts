/*
 * Talks to a `RecordServer` in the same process by calling `handle` directly, without HTTP.
 * `signOn` finds the password among the sample users, logs on and wraps the token in an
 * `ApiClient`. Each client keeps its own `since`, so several can share one server and each gets
 * the changes that it hasn't seen.
 */
import type { Feed, FeedAnswer } from './feed.ts';
import { recordKinds, type ServerRecord } from './record-kinds.ts';
import type { RecordServer } from './record-server.ts';
import { users } from './sample/users.ts';
import type { PostResult } from './upserts.ts';

const envelope = { clientType: 'TORV_QL_APP', appVersion: '1.52.0' };

/** Another phone, for tests: it downloads and saves records without the app. */
export class ApiClient {
  private readonly server: RecordServer;
  readonly token: string;
  /** The timestamp of the last download; `null` before the first. */
  since: number | null = null;

  constructor(server: RecordServer, token: string) {
    this.server = server;
    this.token = token;
  }

  /** Downloads everything the first time, then only changes. */
  async download(...channels: string[]): Promise<Record<string, Feed>> {
    // `null` asks for everything, because the server treats it as 0.
    const answer = (await this.request('/v2/Feed/List', {
      updatedSinceDate: this.since,
      channels,
    })) as FeedAnswer;
    // The server's own timestamp is kept, so the clocks needn't agree. If the request fails, this
    // line isn't reached and the next download covers the same period again.
    this.since = answer.timestamp;
    return answer.feeds;
  }

  /** Saves one record, or several in one batch. */
  async save(channel: string, ...records: unknown[]): Promise<PostResult> {
    const kind = recordKinds.get(channel);
    // Exactly one record goes out as `object` with the single method; any other number, even none,
    // as `objects` with the batch method.
    const method =
      records.length === 1
        ? { name: kind?.method, object: records[0] }
        : { name: kind?.batchMethod, objects: records };
    const payloads = [{ channel, method: { ...method, returnTargetObject: true } }];
    const answer = (await this.request('/v2/Feed/Post', { payloads })) as { payload: PostResult[] };
    return answer.payload[0];
  }

  /** Fails with the server's `errorID` if it refuses. */
  async request(path: string, body: ServerRecord): Promise<unknown> {
    // `body` comes last, so a caller can replace any of the other fields, even the token.
    const request = { token: this.token, interfaceVersion: '2', ...envelope, ...body };
    const answer = (await this.server.handle(path, request)) as { responseCode: string; errorID?: string };
    if (answer.responseCode !== '0') throw new Error(answer.errorID);
    return answer;
  }
}

export async function signOn(server: RecordServer, userName: string): Promise<ApiClient> {
  const { logonResult } = await logon(
    server,
    userName,
    users.find((user) => user.userName === userName)?.password,
  );
  return new ApiClient(server, logonResult.token);
}

/**
 * Unlike `request`, this doesn't look at the `responseCode`, so a caller can examine a refused
 * log-on.
 */
export function logon(
  server: RecordServer,
  userName: string,
  password?: string,
): Promise<{ logonResult: Logon }> {
  const logonRequest = { userName, password, interfaceVersion: 1, ...envelope };
  return server.handle('/Logon', { logonRequest }) as Promise<{ logonResult: Logon }>;
}

interface Logon {
  responseCode: string;
  errorID?: string;
  token: string;
  userID: number;
}
