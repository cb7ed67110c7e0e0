import { type Locator } from 'playwright-core';

import { type OpenApp } from './app.ts';
import { look } from './steady-screen.ts';

/** Uses the frames that most pages are made of as a person does. */
export function screensOf({ page }: OpenApp) {
  const visible = (locator: Locator) => locator.locator('visible=true').last();
  const press = (name: string | RegExp) =>
    visible(page.getByRole('button', { name, exact: typeof name === 'string' })).click();

  const row = (name: string) => {
    const named = page.locator('.name').and(page.getByText(name, { exact: true }));
    const found = visible(page.locator('app-record-rows .place').filter({ has: named }));
    return {
      open: () => found.click(),
      /** The rows beneath it have moved up by then. */
      gone: () => found.waitFor({ state: 'hidden' }),
      text: async () => (await found.locator('.row').innerText()).split(/\s*\n\s*/).join(' | '),
      /** Swipes the row until the action shows. */
      async push(action: string) {
        // Waits until the page has come in.
        await found.hover();
        const { x, y, width, height } = (await found.boundingBox())!;
        const middle = y + height / 2;
        const side = action === 'REMOVE' ? 1 : -1;
        await page.mouse.down();
        await page.mouse.move(x + width / 2 + side * 40, middle, { steps: 4 });
        await page.mouse.move(x + width / 2 + side * 170, middle, { steps: 4 });
        await page.mouse.up();
      },
      /** Swipes the row, and taps the action. */
      async swipe(action: string) {
        await this.push(action);
        await found.getByRole('button', { name: action, exact: true }).click();
      },
    };
  };

  const pick = (entry: string) => visible(page.getByRole('radio', { name: entry })).click();

  return {
    press,
    /** Presses a key for the focused element. */
    async key(name: string) {
      await look(page);
      await page.keyboard.press(name);
    },
    /** Taps a button of the dialog that is opening. */
    answer: (name: string | RegExp) =>
      visible(
        page.locator('ion-modal').getByRole('button', { name, exact: typeof name === 'string' }),
      ).click(),
    row,
    tab: (name: string) => visible(page.getByRole('tab', { name })).click(),
    /** Waits until a page with this title is open. */
    opened: (title: string) => visible(page.getByRole('heading', { name: title })).waitFor(),
    sees: (text: string) => visible(page.getByText(text)).waitFor(),
    fill: (label: string, text: string) => visible(page.getByLabel(label)).fill(text),
    /** Opens a field's picker, and picks `entry` if it is given. */
    async choose(field: string, entry?: string) {
      await visible(page.locator('app-picker-field label').filter({ hasText: field })).click();
      if (entry) await pick(entry);
    },
    pick,
    /** Ticks a checkbox, or unticks it. */
    tick: (entry: string) =>
      visible(page.getByRole('checkbox').filter({ has: page.getByText(entry, { exact: true }) })).click(),
  };
}
