import { closeBrowser, openApp } from '../app.ts';

afterAll(closeBrowser);

it('opens without a fault', async () => {
  const app = await openApp();
  await app.page.locator('ion-app.hydrated').waitFor();
  expect(app.faults).toEqual([]);
  await app.close();
});
