import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';

import { answer } from './http.ts';
import { journalFile } from './journal-file.ts';
import { createRecordServer, type RecordServer, type RecordServerOptions } from './record-server.ts';
import { users } from './sample/users.ts';

export interface RunningRecordServer {
  readonly server: RecordServer;
  readonly port: number;
  /** Who can sign in, for people to read. */
  readonly signIns: string;
  stop(): Promise<void>;
}

/**
 * Listens on the port that `RECORD_SERVER_PORT` names, else on 8101; port 0 takes a free one. What phones send is
 * kept in dev-server/data or the folder that `RECORD_SERVER_DATA` names, and `RECORD_SERVER_FRESH=1` forgets it
 * first. A test passes a `memoryJournal()` and leaves nothing behind.
 */
export async function startRecordServer({
  port = Number(process.env['RECORD_SERVER_PORT'] ?? 8101),
  journal = lastingJournal(),
  ...options
}: RecordServerOptions & { port?: number } = {}): Promise<RunningRecordServer> {
  const server = createRecordServer({ journal, ...options });
  const listener = createServer((request, response) => void answer(server, request, response));
  await new Promise<void>((resolve, reject) => listener.once('error', reject).listen(port, resolve));
  return {
    server,
    port: (listener.address() as AddressInfo).port,
    signIns: signIns(),
    stop: () =>
      new Promise((resolve) => {
        listener.close(() => resolve());
        listener.closeAllConnections();
      }),
  };
}

function lastingJournal() {
  const folder = process.env['RECORD_SERVER_DATA'] ?? join(import.meta.dirname, 'data');
  const journal = journalFile(join(folder, 'journal.jsonl'));
  if (process.env['RECORD_SERVER_FRESH']) journal.empty();
  return journal;
}

function signIns(): string {
  const rows = users.map(
    ({ userName, password, note }) => `  ${userName.padEnd(8)}${password.padEnd(10)}${note}`,
  );
  return ['Sign in with one of these names and passwords:', ...rows].join('\n');
}

if (import.meta.main) {
  const { port, signIns } = await startRecordServer();
  console.log(`The record server listens on http://localhost:${port}/wexmoor-web\n\n${signIns}`);
}
