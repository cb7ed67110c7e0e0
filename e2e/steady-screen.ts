import { type Page } from 'playwright-core';

/**
 * Makes each tap wait until no page is opening and nothing moves. Otherwise a flow could press "Paddocks" on a page
 * that the next one is just covering.
 */
export async function lookBeforeTouching(page: Page): Promise<void> {
  await page.addLocatorHandler(page.locator('body'), () => look(page), { noWaitAfter: true });
}

export async function look(page: Page): Promise<void> {
  await page.waitForFunction(standsStill, undefined, { timeout: 0 });
}

/** Runs in each frame. The first few may not show the effect of the previous tap yet. */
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
