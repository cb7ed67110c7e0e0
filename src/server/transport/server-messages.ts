// The messages between the app and the record server.

/** Response codes are texts; "0" always means success. */
export const success = '0';
/** The user has to sign in again. */
export const sessionRefused = '-1';

export interface ServerResponse {
  responseCode: string;
  responseDescription?: string;
  errorID?: string;
  message?: string;
  path?: string;
}

export interface LogonResponse {
  logonResult: { responseCode: string; errorID?: string; token: string; userID: number };
}

export type FeedUpdateType = 'FULL' | 'INCREMENTAL';

/** One channel of a download: all of its data, or the changes since the requested time. */
export interface Feed {
  data?: unknown;
  updateType?: FeedUpdateType;
}

export interface FeedListResponse extends ServerResponse {
  /** The server's time of this data: the next download asks for changes since then. */
  timestamp: number;
  settings?: FeedListSettings;
  feeds?: Record<string, Feed | null> | null;
}

export interface FeedListSettings {
  /** The user's full name. */
  name?: string;
  firstName?: string;
  /** Settings of each of the co-operative's apps, by its package identifier. */
  clientSettings?: Record<string, Record<string, unknown>>;
}

/** Conditions for the data of one channel. */
export interface FeedFilter {
  channel: string;
  [condition: string]: unknown;
}

/** One record, or several of one kind, that are sent to the server. */
export interface FeedPostPayload {
  channel: string;
  method: { name: string; object?: object; objects?: object[]; returnTargetObject: boolean };
}

export interface FeedPostResult {
  successful: boolean;
  result?: { object?: object; objects?: object[] };
  error?: string;
}

export interface FeedPostResponse extends ServerResponse {
  /** One for each posted payload, in the same order. */
  payload: FeedPostResult[];
}

export interface OneTimePasswordResponse extends ServerResponse {
  otp: string;
}
