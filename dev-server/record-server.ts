import type { Journal } from './journal.ts';
import type { Trouble } from './trouble.ts';
import type { Sample } from './sample/sample.ts';

export interface RecordServerOptions {
  /** The app's own `Clock` serves too. */
  clock?: { time(): number };
  /** Farms, users and records to begin with; the whole sample when none is given. */
  sample?: Sample;
  /** Keeps what was posted for the next start; without one everything ends with the server. */
  journal?: Journal;
}

export interface RecordServer {
  /**
   * Answers a request as the network would bring it: `path` may be a whole address or what follows the base
   * path ("/v2/Feed/List"). Fails with a `TransportFailure` where a phone would get no usable answer.
   */
  handle(path: string, body: unknown): Promise<unknown>;
  /** The bytes of a farm document. */
  document(fileId: string, token: string): Promise<Uint8Array>;
  /** What the server holds of a channel's records for a farm, removed ones included. */
  records(channel: string, farmId: number): Record<string, unknown>[];
  /** From now on requests that it names go wrong, until it has happened often enough or `calm` is called. */
  makeTrouble(trouble: Trouble): void;
  calm(): void;
}

export function createRecordServer(_options: RecordServerOptions = {}): RecordServer {
  throw new Error('The record server is not built yet.');
}
