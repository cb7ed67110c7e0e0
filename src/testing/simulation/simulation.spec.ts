import { phoneReady } from '@/platform/phone-ready';

import { play, randomHistory, shorten, tell } from './history';

/** `npm run simulate` asks for more. */
const { SIMULATE = '1:300' } =
  (globalThis as { process?: { env: Record<string, string> } }).process?.env ?? {};
const [first, last] = SIMULATE.split(':').map(Number);
const silence = () => undefined;

beforeAll(async () => {
  Object.assign(console, { log: silence, warn: silence, error: silence });
  await phoneReady();
});

it(
  `loses nothing that people were told is saved (histories ${first} to ${last})`,
  { timeout: 0 },
  async () => {
    for (let seed = first; seed <= last; seed++) {
      const history = randomHistory(seed);
      if (!(await play(history))) continue;
      const shortest = await shorten(history);
      const log: string[] = [];
      const fault = await play(shortest, log);
      const what = fault instanceof Error ? fault : JSON.stringify(fault);
      throw new Error(`Seed ${seed}: ${what}\n\n${tell(shortest)}\n\n${log.join('\n')}`, { cause: fault });
    }
  },
);
