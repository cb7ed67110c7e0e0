import { type Page } from 'playwright-core';

/**
 * Before each touch a person looks: what comes in or moves is waited for, and only then looked for on the screen.
 * Without this, a flow would press "Paddocks" of the page that the next one is just covering.
 */
export async function lookBeforeTouching(page: Page): Promise<void> {
  const stands = () => page.waitForFunction(standsStill, undefined, { timeout: 0 });
  await page.addLocatorHandler(page.locator('body'), async () => void (await stands()), {
    noWaitAfter: true,
  });
}

async function standsStill(): Promise<boolean> {
  // What the touch before this one has changed is drawn by then.
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  const moves = document
    .getAnimations()
    .some(
      ({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime !== Infinity,
    );
  return !moves && !document.querySelector('.held');
}
