import { phoneReady } from '@/platform/phone-ready';

import { withoutDrawing } from './screen';
import { playSeason } from './season';

/** `npm run simulate -- seasons` asks for more. */
const { SIMULATE = '1:1' } = (globalThis as { process?: { env: Record<string, string> } }).process?.env ?? {};
const [first, last] = SIMULATE.split(':').map(Number);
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

it.each(Array.from({ length: last - first + 1 }, (_, place) => first + place))(
  'in season %d, diary, lists, pages and reports agree with each other and with what was done',
  { timeout: 0 },
  playSeason,
);
