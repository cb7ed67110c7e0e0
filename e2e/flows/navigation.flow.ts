import { type Locator } from 'playwright-core';

import { closeBrowser, openApp, type OpenApp } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

/** What the browser holds once all rubbish is gone. */
async function whatIsLeft({ context, page }: OpenApp) {
  const browser = await context.newCDPSession(page);
  await browser.send('HeapProfiler.collectGarbage');
  const { nodes, jsEventListeners } = await browser.send('Memory.getDOMCounters');
  await browser.detach();
  return { nodes, jsEventListeners };
}

it('leaves nothing behind of pages that were left', async () => {
  const app = await openApp();
  const { page } = app;
  await signIn(app);
  await page.getByRole('button', { name: 'My Farm' }).click();
  await page.getByRole('heading', { name: 'MY FARM' }).waitFor();
  const openAndLeave = async (times: number) => {
    for (let time = 0; time < times; time++) {
      await page.getByRole('button', { name: '10234 Totara Flat' }).locator('visible=true').click();
      await page.locator('page-farm-selector').getByRole('button', { name: 'Back' }).click();
      await page.locator('page-farm-selector').waitFor({ state: 'detached' });
    }
  };
  await openAndLeave(5);
  const before = await whatIsLeft(app);
  const times = 20;
  await openAndLeave(times);
  const after = await whatIsLeft(app);
  // Less than one for each time: the browser itself keeps a few.
  expect(after.nodes - before.nodes).toBeLessThan(times);
  expect(after.jsEventListeners - before.jsEventListeners).toBeLessThan(times);
  await app.close();
});

it('takes a double tap for one', async () => {
  const app = await openApp();
  const { page } = app;
  await signIn(app);
  await page.getByRole('button', { name: 'My Farm' }).click();
  await page.getByRole('heading', { name: 'MY FARM' }).waitFor();
  await page.getByRole('button', { name: '10234 Totara Flat' }).locator('visible=true').dblclick();
  await page.getByRole('heading', { name: 'SELECT FARM' }).waitFor();
  await page.locator('page-farm-selector').getByRole('button', { name: 'Back' }).dblclick();
  await page.locator('page-farm-selector').waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'Record' }).dblclick({ delay: 60 });
  await page.getByRole('button', { name: 'Animal Treatments' }).click({ trial: true });
  await page.getByRole('button', { name: 'Cancel' }).dblclick({ delay: 60 });
  await page.getByRole('heading', { name: 'MY FARM' }).waitFor();
  await page.getByRole('button', { name: 'Record' }).waitFor();

  await page.getByRole('button', { name: 'Menu' }).locator('visible=true').click();
  await page.getByRole('button', { name: 'Log out' }).dblclick();
  const dialog = page.getByRole('dialog', { name: 'LOG OUT' });
  await dialog.waitFor();
  expect(await dialog.count()).toBe(1);
  expect(app.faults).toEqual([]);
  await app.close();
});

it('leads a keyboard from a choice on to the next field, and opens nothing on the way', async () => {
  const app = await openApp();
  const { page } = app;
  const { choose, fill, press } = screensOf(app);
  const hasFocus = (label: string) =>
    vi.waitFor(async () => {
      const field = page.getByLabel(label, { exact: true }).locator('visible=true');
      expect(await field.evaluate((it) => it === document.activeElement), label).toBe(true);
    });
  const reach = async (locator: Locator) => {
    await locator.click({ trial: true });
    await locator.focus();
  };
  const pickWithKeys = async (name: string) => {
    await reach(page.getByRole('radio', { name }).locator('visible=true').last());
    await page.keyboard.press('Enter');
  };
  await signIn(app);
  await press('Record');
  await press('Animal Treatments');
  await reach(page.getByRole('button', { name: 'CANCEL', exact: true }));
  await page.keyboard.press('Tab');
  await pickWithKeys('Mastitis');
  await hasFocus('Animal ID');
  await page.keyboard.type('407');
  await press('Next');

  await page.getByLabel('Method', { exact: true }).press('Enter');
  await pickWithKeys('Intra-mammary');
  await hasFocus('Milk Withholding');
  await page.keyboard.press('Enter');
  await fill('Milk Withholding Period', '2');
  await press('CANCEL');
  await hasFocus('Milk Withholding');

  // A finger wants no keyboard on its screen.
  await choose('Method', 'Topical');
  await page.getByRole('button', { name: 'Notes' }).click({ trial: true });
  expect(await page.evaluate(() => document.activeElement === document.body)).toBe(true);
  expect(app.faults).toEqual([]);
  await app.close();
});

it.each([
  [
    'an error',
    () =>
      setTimeout(() => {
        throw new Error('no such cow');
      }),
  ],
  ['a failed promise', () => void Promise.reject(new Error('no such cow'))],
])('tells once that it can not go on after %s that nobody caught', async (_what, fail) => {
  const app = await openApp();
  const { page } = app;
  await page.getByLabel('Username').waitFor();
  await page.evaluate(fail);
  await page.evaluate(fail);
  const notice = page.getByRole('heading', { name: 'Unexpected error' });
  await notice.waitFor();
  await page.mouse.click(10, 10);
  await page.keyboard.press('Escape');
  expect(await notice.count()).toBe(1);

  await page.getByRole('button', { name: 'Restart' }).click();
  await notice.waitFor({ state: 'detached' });
  await page.getByLabel('Username').waitFor();
  await app.close();
});

it('signs the user out on the way out of an error, though the app ends at once', async () => {
  const app = await openApp();
  await signIn(app, 'sam', 'willow');
  await app.page.evaluate(() => void Promise.reject(new Error('no such cow')));
  await app.page.getByRole('button', { name: 'Logout, Send Error and Exit' }).click();
  await app.page.getByLabel('Username').waitFor();
  await app.close();
});
