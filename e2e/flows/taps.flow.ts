/*
 * Sends raw touches through the browser's debugging protocol, at normal speed or six times slower,
 * to see which of them count. handOf sends touches without waiting, placesOf turns elements into
 * coordinates, and wearGloves joins both into a double touch on one spot. The first two tables of
 * cases expect a double touch to act once, the last one expects touches on different spots to act
 * each. Places are measured before the touching, so a touch lands on whatever has moved there
 * since. Each case opens its own app, because the cases run side by side.
 */
import { type Locator } from 'playwright-core';

import { closeBrowser, openApp, type OpenApp } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

interface Place {
  readonly x: number;
  readonly y: number;
}

/** Touches without a look: a phone that is busy gets several at once. */
async function handOf({ context, page }: OpenApp, slowness: number) {
  const hand = await context.newCDPSession(page);
  await hand.send('Emulation.setCPUThrottlingRate', { rate: slowness });
  // Gives back both promises unawaited, so the caller decides when to wait. An empty list of
  // points means that the finger has left the screen.
  const touch = (place: Place) => [
    hand.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [place] }),
    hand.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  ];
  const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  return { touch, wait };
}

/** Where a finger touches the first ones, once they stand still. */
async function placesOf(found: Locator, count: number, across = 0.5): Promise<Place[]> {
  // A trial click runs the checks of a real one, such as being visible and no longer moving, but
  // doesn't press. Only the first element is checked this way.
  await found.first().click({ trial: true });
  const places: Place[] = [];
  for (let place = 0; place < count; place++) {
    const { x, y, width, height } = (await found.nth(place).boundingBox())!;
    // With x = 16 and width = 200, the default of 0.5 touches the middle at 116, and 0.95 touches
    // near the right end at 206.
    places.push({ x: x + width * across, y: y + height / 2 });
  }
  return places;
}

/** Wet gloves: what is pressed is touched once more so many milliseconds later, whatever lies there by then. */
async function wearGloves(app: OpenApp, gap: number, slowness: number) {
  const { page } = app;
  const { touch, wait } = await handOf(app, slowness);
  return async (what: string | RegExp | Locator) => {
    const isNamed = typeof what === 'string' || what instanceof RegExp;
    const found = isNamed ? page.getByRole('button', { name: what, exact: true }) : what;
    const button = found.locator('visible=true').last();
    // Measured once for both touches. Looking again before the second would follow a button that
    // has moved, and hide what now lies under the finger.
    const [place] = await placesOf(button, 1);
    // Not awaited yet: a slow page would answer late and stretch the gap beyond the time asked
    // for.
    const first = touch(place);
    await wait(gap);
    await Promise.all([...first, ...touch(place)]);
  };
}

it.concurrent.each([
  [80, 1],
  [350, 1],
  [80, 6],
  [350, 6],
])(
  'takes two taps that come %i ms apart for one, on a phone %i times slower',
  async (gap, slowness) => {
    const app = await openApp();
    const { page, records } = app;
    const { opened, press, row, sees, tab } = screensOf(app);
    // Removed records stay on the server as inactive ones, so only active ones are counted. The
    // checks compare with the count at the start: one more after saving, one less after that
    // record and the one of Mob 10 are removed.
    const feeds = () =>
      records.server.records('TORV_FEED_APPLICATIONS', 10234).filter(({ active }) => active).length;
    const before = feeds();
    await signIn(app);
    const twice = await wearGloves(app, gap, slowness);

    await twice('Menu');
    await twice('Settings');
    await twice('Back');
    await twice('Record');
    await twice('Animal Treatments');
    await twice(page.locator('app-picker-field label'));
    await twice(page.getByRole('radio', { name: 'Mastitis' }));
    await twice('CANCEL');
    await twice('No, continue entering details');
    await twice('CANCEL');
    await twice('Yes');
    await twice('Cancel');
    await opened('VANTELLE');

    // A copy is complete from the start.
    await tab('Recordings');
    await press('Land');
    await twice('Grazing/Feed');
    await twice(/^Bulls/);
    await twice('Repeat ...');
    await twice('Next');
    await twice('Prev');
    const next = page.getByRole('button', { name: 'Next', exact: true });
    // Keys go to whatever has the focus and don't wait for a button to be ready, so the trial
    // click does the waiting first.
    await next.click({ trial: true });
    await next.focus();
    for (const key of ['Enter', 'Enter']) await page.keyboard.press(key);
    await sees('Save');
    // The first Enter leads to the page with "Save". A second one that pressed "Save" there would
    // already have raised the count.
    expect(feeds()).toBe(before);
    await twice('Save');
    await twice('EDIT');
    expect(feeds()).toBe(before + 1);
    await twice('REMOVE');
    await twice('No I want the record to remain');
    await twice('REMOVE');
    await twice('Remove');
    await sees('Wet night.');
    await twice('Back');
    await row('Mob 10').push('REMOVE');
    await twice('REMOVE');
    await twice('Remove');
    await row('Mob 10').gone();
    expect(feeds()).toBe(before - 1);
    await twice('Back');

    await press('Animals');
    await twice('Animal Treatments');
    await twice(/^87 /);
    await twice('Give 2nd Dose');
    await twice('Now');
    await twice(page.locator('ion-modal').getByRole('button', { name: 'Give 2nd Dose' }));
    await twice('Give 3rd Dose');
    await twice('Cancel');
    await twice('Back');
    await twice('Back');

    await press('Structures');
    await twice('Monthly Hygiene Check');
    await twice('Perform Checks');
    await press(/^Plant Checks/);
    await twice(/^1\. Liners/);
    await twice('Next');
    // From the first check, two counted taps would have led to the third.
    await sees('2. ');
    await twice('Prev');
    await sees('1. ');
    expect(app.faults).toEqual([]);
    await app.close();
  },
  300_000,
);

it.concurrent.each([1, 6])(
  'leaves chosen what is touched twice, and what then moves to its place, on a phone %i times slower',
  async (slowness) => {
    const app = await openApp();
    const { press } = screensOf(app);
    const paddock = (name: string) => app.page.getByRole('checkbox', { name }).first();
    const chosen = (count: number) => app.page.getByRole('button', { name: `SELECTED PADDOCKS ${count}` });
    await signIn(app);
    const twice = await wearGloves(app, 80, slowness);
    await press('Record');
    await press('Fertiliser/Effluent');
    for (const name of ['Night paddock', 'House paddock', 'Paddock 1']) await twice(paddock(name));
    await twice(chosen(3));
    await twice(paddock('House paddock'));
    // Three were chosen and one is taken away, which leaves 2. If the second touch also hit a
    // neighbour that had moved up, it would be 1. The expanded state shows that the double touch
    // on the heading didn't close the list again.
    await chosen(2).and(app.page.locator('[aria-expanded=true]')).waitFor();
    await app.close();
  },
  120_000,
);

it.concurrent.each([1, 6])(
  'takes each of several that are ticked in a quick row, on a phone %i times slower',
  async (slowness) => {
    const app = await openApp();
    const { page } = app;
    const { press } = screensOf(app);
    const isChosen = (count: number) =>
      page.getByRole('button', { name: `SELECTED PADDOCKS ${count}` }).waitFor();
    await signIn(app);
    const { touch, wait } = await handOf(app, slowness);
    // Starts a touch every 120 ms, however far the page has got with the earlier ones, and waits
    // for all answers only at the end. A busy page thus has several touches in its queue.
    const touchAll = async (places: readonly Place[]) => {
      const touches: Promise<unknown>[] = [];
      for (const place of places) {
        touches.push(...touch(place));
        await wait(120);
      }
      await Promise.all(touches);
    };

    await press('Record');
    await press('Fertiliser/Effluent');
    const paddocks = page.locator('app-offered-paddocks').getByRole('checkbox');
    await touchAll(await placesOf(paddocks, 5));
    await isChosen(5);
    // The first touch brings "Edit" to the end of the row.
    const [end] = await placesOf(paddocks.nth(5), 1, 0.95);
    // Both touches use the place measured before the row changed. The count must rise from 5 to 6
    // and stay there: a second touch that counted as another tick would bring it back to 5.
    await touchAll([end, end]);
    await isChosen(6);

    await press('CANCEL');
    await press('Observed Sick/Mortality');
    const quarters = page.locator('app-area-affected button');
    await touchAll(await placesOf(quarters, 4));
    // Counting starts at zero, so a fourth pressed button exists only when all four touches have
    // counted.
    await quarters.and(page.locator('[aria-pressed=true]')).nth(3).waitFor();
    await app.close();
  },
  120_000,
);
