import type { RecordServer, RecordServerOptions } from './record-server.ts';

export interface RunningRecordServer {
  /** What the app takes for the API's base address. */
  readonly address: string;
  readonly server: RecordServer;
  stop(): Promise<void>;
}

/** Port 0 takes a free one. */
export async function startRecordServer(
  _options: RecordServerOptions & { port?: number } = {},
): Promise<RunningRecordServer> {
  throw new Error('The record server is not built yet.');
}
