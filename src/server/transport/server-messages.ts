/** What travels between the app and the record server. Codes are texts; "0" means success everywhere. */
export const success = '0';
/** The user has to sign in again. */
export const sessionRefused = '-1';

export interface ServerAnswer {
  responseCode: string;
  responseDescription?: string;
  errorID?: string;
  message?: string;
  path?: string;
}

export interface LogonAnswer {
  logonResult: { responseCode: string; errorID?: string; token: string; userID: number };
}

export type FeedUpdateType = 'FULL' | 'INCREMENTAL';

/** One channel of a download: all of its data, or what has changed since the time that was asked for. */
export interface Feed {
  data?: unknown;
  updateType?: FeedUpdateType;
}

export interface FeedListAnswer extends ServerAnswer {
  /** The server's time of this data: the next download asks for what has changed since. */
  timestamp: number;
  settings?: FeedListSettings;
  feeds?: Record<string, Feed | null>;
}

export interface FeedListSettings {
  /** The user's full name. */
  name?: string;
  firstName?: string;
  /** Settings of each of the co-operative's apps, by its package identifier. */
  clientSettings?: Record<string, Record<string, unknown>>;
}

/** Names the channel that it is for, and what of it is wanted. */
export interface FeedFilter {
  channel: string;
  [condition: string]: unknown;
}

/** One record, or several of one kind, on their way to the server. */
export interface FeedPostPayload {
  channel: string;
  method: { name: string; object?: object; objects?: object[]; returnTargetObject: boolean };
}

export interface FeedPostResult {
  successful: boolean;
  result?: { object?: object; objects?: object[] };
  error?: string;
}

export interface FeedPostAnswer extends ServerAnswer {
  /** One for each posted payload, in the same order. */
  payload: FeedPostResult[];
}

export interface OneTimePasswordAnswer extends ServerAnswer {
  otp: string;
}
