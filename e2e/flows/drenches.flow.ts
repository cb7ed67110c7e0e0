import { closeBrowser, openApp } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('brings a mob back to the vat', async () => {
  const app = await openApp();
  const { press, opened, list, sees, tab } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await tab('Recordings');
  await press('Animals');
  await press('Herd Treatments');
  await press('Drenches');
  await opened('DRENCHES');
  const withholding = await list('Withholding');
  expect(await withholding.row('Colts').text()).toContain('Ready to Be Returned to Vat');
  await withholding.row('Colts').swipe('Return to Vat');
  await press('Return');
  await (await list('Returned')).row('Colts').open();
  await sees('Returned to Vat:');
  expect(app.faults).toEqual([]);
  await app.close();
});
