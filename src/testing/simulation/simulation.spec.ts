import { phoneReady } from '@/platform/phone-ready';

import { holdsFor } from '../seeds';
import { findFault } from './history';

const silence = () => undefined;

beforeAll(async () => {
  Object.assign(console, { log: silence, warn: silence, error: silence });
  await phoneReady();
});

holdsFor('1:300', 'histories lose nothing that people were told is saved', findFault);
