import { phoneReady } from '@/platform/phone-ready';

import { holdsFor } from '../seeds';
import { withoutDrawing } from './screen';
import { findFault } from './season';

const silence = () => undefined;

beforeAll(async () => {
  Object.assign(console, { log: silence, warn: silence, error: silence });
  const ResizeObserver = class {
    observe = silence;
    disconnect = silence;
  };
  vi.stubGlobal('ResizeObserver', ResizeObserver);
  await phoneReady();
  await withoutDrawing();
});

holdsFor(
  '1:1',
  'in seasons, diary, lists, pages and reports agree with each other and with what was done',
  findFault,
);
