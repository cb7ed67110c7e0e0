import { holdsFor } from '../seeds';
import { roomForPhones } from './phone';
import { withoutDrawing } from './screen';
import { findFault } from './season';

beforeAll(async () => {
  await roomForPhones();
  await withoutDrawing();
});

holdsFor(
  '1:1',
  'in seasons, diary, lists, pages and reports agree with each other and with what was done',
  findFault,
);
