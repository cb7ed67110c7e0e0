import { phoneReady } from '@/platform/phone-ready';

import { holdsFor } from '../seeds';
import { findFault } from './history';

const silence = () => undefined;

beforeAll(async () => {
  Object.assign(console, { log: silence, warn: silence, error: silence });
  await phoneReady();
});

const { PHONES } = (globalThis as { process?: { env: Record<string, string> } }).process?.env ?? {};

holdsFor('1:300', 'histories lose nothing that people were told is saved', (seed) =>
  findFault(seed, Number(PHONES ?? 2)),
);
