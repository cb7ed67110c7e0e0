import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';

import { answer } from './http.ts';
import { journalFile } from './journal-file.ts';
import { listen } from './listen.ts';
import { createRecordServer, type RecordServer, type RecordServerOptions } from './record-server.ts';
import { users } from './sample/users.ts';

export interface RunningRecordServer {
  readonly server: RecordServer;
  /** The server address for the app. */
  readonly address: string;
  /** The sample users and passwords, as text. */
  readonly signIns: string;
  stop(): Promise<void>;
}

/**
 * Without a port this is the server that people work with: it listens where `RECORD_SERVER_PORT` says, else on
 * 8101, and keeps what phones send in dev-server/data or the folder that `RECORD_SERVER_DATA` names, until it is
 * started with `RECORD_SERVER_FRESH=1`. A test names a port, 0 for any free one, and leaves nothing behind.
 */
export async function startRecordServer({
  port,
  ...options
}: RecordServerOptions & { port?: number } = {}): Promise<RunningRecordServer> {
  const forPeople = port === undefined && { journal: lastingJournal() };
  const server = createRecordServer({ ...forPeople, ...options });
  const listener = createServer((request, response) => void answer(server, request, response));
  const chosen = port ?? Number(process.env['RECORD_SERVER_PORT'] ?? 8101);
  await listen(listener, chosen, 'RECORD_SERVER_PORT');
  return {
    server,
    address: `http://localhost:${(listener.address() as AddressInfo).port}/wexmoor-web`,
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
  const { address, signIns } = await startRecordServer();
  console.log(`The record server listens on ${address}\n\n${signIns}`);
}
