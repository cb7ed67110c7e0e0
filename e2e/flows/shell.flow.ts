import { closeBrowser, openApp, type OpenApp } from '../app.ts';
import { PretendPhone } from '../phone/pretend-phone.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

const opened = ({ page }: OpenApp, title: string) => page.getByRole('heading', { name: title }).waitFor();
const button = ({ page }: OpenApp, name: string) =>
  page.getByRole('button', { name, exact: true }).locator('visible=true');

it('lets people in and out, one after the other', async () => {
  const app = await openApp();
  const { page } = app;
  await page.getByLabel('Username').fill('aroha');
  await page.getByLabel('Password').fill('kauri');
  await button(app, 'Log in').click();
  await page.getByText('Invalid username or password!').waitFor();
  await button(app, 'OK').click();

  await signIn(app, 'aroha', 'totara');
  await page.getByText('10234 Totara Flat').waitFor();
  await button(app, 'Next farm').click();
  await page.getByText('10871').waitFor();
  await button(app, 'My Farm').click();
  await opened(app, 'MY FARM');

  await app.restart();
  await opened(app, 'MY FARM');
  await page.locator('app-farm-selector:visible').getByText('10871').waitFor();

  await button(app, 'Menu').click();
  await page.getByText('Aroha').waitFor();
  await button(app, 'Log out').click();
  await button(app, 'No, keep me logged in').click();
  await button(app, 'Log out').click();
  await button(app, 'Yes').click();

  await signIn(app, 'sam', 'willow');
  await page.locator('app-farm-selector:visible').getByText('20518').waitFor();
  expect(await button(app, 'Next farm').count()).toBe(0);
  expect(app.faults).toEqual(['Invalid username or password!']);
  await app.close();
});

it('goes back step by step with the key of the phone', async () => {
  const device = new PretendPhone();
  const app = await openApp({ device });
  await signIn(app);
  await button(app, 'My Farm').click();

  await button(app, 'Record').click();
  await opened(app, 'Add Records:');
  await device.pressBack();
  await opened(app, 'MY FARM');

  await button(app, '10234 Totara Flat').click();
  await opened(app, 'SELECT FARM');
  await button(app, 'Record').waitFor({ state: 'hidden' });
  await device.pressBack();
  await opened(app, 'MY FARM');

  await button(app, 'Menu').click();
  await button(app, 'Log out').click();
  await app.page.getByText('Are you sure').waitFor();
  await device.pressBack();
  await app.page.getByText('Are you sure').waitFor({ state: 'detached' });
  await device.pressBack();
  await app.page.getByText('Log out').waitFor({ state: 'hidden' });

  expect(device.callsTo('App', 'exitApp')).toEqual([]);
  await device.pressBack();
  await vi.waitFor(() => expect(device.callsTo('App', 'exitApp')).toHaveLength(1));
  expect(app.faults).toEqual([]);
  await app.close();
});
