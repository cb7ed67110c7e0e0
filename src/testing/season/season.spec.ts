import { holdsFor } from '../seeds';
import { stubBrowser } from './test-app';
import { withoutDrawing } from './screen';
import { findFault } from './season';

beforeAll(async () => {
  await stubBrowser();
  await withoutDrawing();
});

holdsFor(
  '1:1',
  'in seasons, diary, lists, pages and reports agree with each other and with what was done',
  findFault,
);
