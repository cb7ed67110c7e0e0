import { phone } from './phone';

/** Version and name of the installed app. `undefined` in a browser. */
export async function loadAppRecord(): Promise<{ version: string; name: string } | undefined> {
  return phone?.App.getInfo();
}
