/*
 * Logs in, then accepts the terms and skips the next page where they show, until the Diary button
 * is there and `app.whole()` has resolved.
 */
import { type OpenApp } from './app.ts';

/** Signs in, and goes through the pages before the diary. */
export async function signIn(app: OpenApp, userName = 'aroha', password = 'totara'): Promise<void> {
  const { page } = app;
  await logIn(app, userName, password);
  const accept = page.getByLabel('I accept the terms');
  const skip = page.getByRole('button', { name: 'Skip' });
  const diary = page.getByRole('button', { name: 'Diary', exact: true });
  // Waits for whichever comes first: `isVisible` below answers at once, so asked too early it
  // would say no and the page would stay in the way.
  await accept.or(skip).or(diary).waitFor();
  if (await accept.isVisible()) {
    await accept.check();
    await page.getByRole('button', { name: 'Accept' }).click();
    await skip.or(diary).waitFor();
  }
  if (await skip.isVisible()) await skip.click();
  await diary.waitFor();
  await app.whole();
}

export async function logIn({ page }: OpenApp, userName: string, password: string): Promise<void> {
  await page.getByLabel('Username', { exact: true }).fill(userName);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Log in' }).click();
}
