import { spawnSync } from 'node:child_process';

/** Runs a command in the project's folder, its output on the screen, and says whether it went well. */
export function run(command: string, ...words: string[]): boolean {
  return spawnSync(command, words, { stdio: 'inherit' }).status === 0;
}

export function output(command: string, ...words: string[]): string {
  return spawnSync(command, words, { encoding: 'utf8' }).stdout;
}

/** Where a browser finds the app, which asks port 8101 for records unless its address names another one. */
export function appAddress(port: number, records: { address: string }): string {
  const recordServerPort = new URL(records.address).port;
  const query = recordServerPort === '8101' ? '' : `?recordServerPort=${recordServerPort}`;
  return `http://localhost:${port}/${query}`;
}
