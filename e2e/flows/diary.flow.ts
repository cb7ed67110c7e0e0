import { closeBrowser, openApp, openPhone, smallPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('leads two people through the same morning', async () => {
  const app = await openApp({ viewport: smallPhone });
  const aroha = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await aroha.press(/^2 Animals to Return to Vat 133, 276/);
  await aroha.opened('ANIMAL TREATMENTS');
  await aroha.row('133').swipe('Return to Vat');
  await aroha.press('Return');
  await aroha.press('Back');
  await aroha.sees('1 Animal to Return to Vat');

  const other = await openPhone(app.records);
  const tane = screensOf(other);
  await signIn(other, 'tane', 'gumboot');
  await tane.press(/^1 Animal to Return to Vat 276/);
  await tane.row('276').swipe('Return to Vat');
  await tane.press('Return');
  await tane.press('Back');
  await tane.tab('Timeline');
  await tane.press(/^Lameness, 276 Just Now by Tāne Returned to Vat/);
  await tane.sees('COW 276');

  await aroha.tab('Timeline');
  await aroha.sees('Mastitis, 133');
  await aroha.press(/^Last Sync/);
  await aroha.press(/^Lameness, 276 Just Now by Tāne/);
  await aroha.sees('COW 276');
  expect([...app.faults, ...other.faults]).toEqual([]);
  await other.close();
  await app.close();
});
