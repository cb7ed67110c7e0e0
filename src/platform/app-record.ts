import { phone } from './phone';

/** Version and name of the installed app, as the phone knows them; nothing in a browser. */
export async function loadAppRecord(): Promise<{ version: string; name: string } | undefined> {
  return phone?.App.getInfo();
}
