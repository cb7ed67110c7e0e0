import { spawnSync } from 'node:child_process';

/** Runs a command in the project's folder, its output on the screen, and says whether it went well. */
export function run(command: string, ...words: string[]): boolean {
  return spawnSync(command, words, { stdio: 'inherit' }).status === 0;
}

export function output(command: string, ...words: string[]): string {
  return spawnSync(command, words, { encoding: 'utf8' }).stdout;
}
