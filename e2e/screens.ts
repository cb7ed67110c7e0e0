import { type Locator } from 'playwright-core';

import { type OpenApp } from './app.ts';
import { look } from './steady-screen.ts';

/** The frames that most pages are made of, in the hands of a person. */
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
      /** Pushes the row aside, to the side on which the action stands. */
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
      /** Pushes the row aside and takes the action. */
      async swipe(action: string) {
        await this.push(action);
        await found.getByRole('button', { name: action, exact: true }).click();
      },
    };
  };

  const pick = (entry: string) => visible(page.getByRole('radio', { name: entry })).click();

  return {
    press,
    /** A key of a keyboard, for what has the focus. */
    async key(name: string) {
      await look(page);
      await page.keyboard.press(name);
    },
    /** Presses a button of the dialog that is about to open. */
    answer: (name: string | RegExp) =>
      visible(
        page.locator('ion-modal').getByRole('button', { name, exact: typeof name === 'string' }),
      ).click(),
    row,
    tab: (name: string) => visible(page.getByRole('tab', { name })).click(),
    /** A page is there when its title is. */
    opened: (title: string) => visible(page.getByRole('heading', { name: title })).waitFor(),
    sees: (text: string) => visible(page.getByText(text)).waitFor(),
    fill: (label: string, text: string) => visible(page.getByLabel(label)).fill(text),
    /** Opens the page behind a field, and picks an entry there when one is named. */
    async choose(field: string, entry?: string) {
      await visible(page.locator('app-picker-field label').filter({ hasText: field })).click();
      if (entry) await pick(entry);
    },
    pick,
    /** Ticks one of several, or takes the tick away. */
    tick: (entry: string) =>
      visible(page.getByRole('checkbox').filter({ has: page.getByText(entry, { exact: true }) })).click(),
  };
}
