import { type Page } from 'playwright-core';

/**
 * Before each touch a person looks: what comes in or moves is waited for, and only then looked for on the screen.
 * Without this, a flow would press "Paddocks" of the page that the next one is just covering.
 */
export async function lookBeforeTouching(page: Page): Promise<void> {
  await page.addLocatorHandler(page.locator('body'), () => look(page), { noWaitAfter: true });
}

export async function look(page: Page): Promise<void> {
  await page.waitForFunction(standsStill, undefined, { timeout: 0 });
}

/** Asked with each frame that is drawn. The first ones may not show yet what the touch before this one has changed. */
function standsStill(): boolean {
  const screen = window as { stillFrames?: number };
  const moves = document
    .getAnimations()
    .some(
      ({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime !== Infinity,
    );
  const isStill = !moves && !document.querySelector('.held');
  screen.stillFrames = isStill ? (screen.stillFrames ?? 0) + 1 : 0;
  if (screen.stillFrames < 3) return false;
  screen.stillFrames = 0;
  return true;
}
