import { spawnSync } from 'node:child_process';

/** Runs a command in the project's folder with its output on the screen. Returns whether it succeeded. */
export function run(command: string, ...words: string[]): boolean {
  return spawnSync(command, words, { stdio: 'inherit' }).status === 0;
}

export function output(command: string, ...words: string[]): string {
  return spawnSync(command, words, { encoding: 'utf8' }).stdout;
}

/** The app's address. The app uses the record server on port 8101, unless the address names another port. */
export function appAddress(port: number, records: { address: string }): string {
  const recordServerPort = new URL(records.address).port;
  const query = recordServerPort === '8101' ? '' : `?recordServerPort=${recordServerPort}`;
  return `http://localhost:${port}/${query}`;
}
