import { type OpenApp } from './app.ts';

/** Signs in on the first page and goes through what stands between it and the diary. */
export async function signIn({ page }: OpenApp, userName = 'aroha', password = 'totara'): Promise<void> {
  await page.getByLabel('Username').fill(userName);
  await page.getByLabel('Password').fill(password);
  await page.getByRole('button', { name: 'Log in' }).click();
  await page.getByRole('button', { name: 'Diary' }).waitFor();
}
