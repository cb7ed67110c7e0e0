/*
 * Signs in while online, restarts the app offline and walks to the treatment list, expecting no
 * faults beyond failed requests. The sign-in must come before the connection goes, since the
 * restarted app has no server to ask.
 */
import { closeBrowser, openApp } from '../app.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('opens in a browser without a fault, and again without a connection', async () => {
  const app = await openApp();
  await signIn(app);
  await app.goOffline();
  await app.restart();
  await app.page.getByRole('button', { name: 'My Farm' }).click();
  await app.page.getByRole('button', { name: 'Record', exact: true }).click();
  await app.page.getByRole('button', { name: 'Animal Treatments' }).click();
  await app.page.getByText('ADD TREATMENT').waitFor();
  expect(app.faults.filter((fault) => !fault.includes('ERR_INTERNET_DISCONNECTED'))).toEqual([]);
  await app.close();
});
