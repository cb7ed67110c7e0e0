/*
 * Walks through the app along a fixed list of steps and times each tap. `takeTour` performs a step
 * through the helpers of `screensOf`, waits for the step's answer to be visible and notes when the
 * tap happened. After the last step it looks up, by that moment, how long the screen was held.
 * Each step starts on the screen that the previous one left, so adding, removing or moving one
 * affects those after it.
 */
import { type OpenApp } from '../e2e/app.ts';
import { screensOf } from '../e2e/screens.ts';
import { lookBeforeTouching } from '../e2e/steady-screen.ts';
import { drawn, timeSinceTap } from './slow-phone.ts';

/**
 * `how` is the name of a method of `screensOf`, `what` is its argument, and `answer` is a CSS
 * selector.
 */
type Step = [how: 'choose' | 'pick' | 'press' | 'tab', what: string | RegExp, answer: string];

/** Taps through tabs, lists, pages, forms and reports, each with the text that has to appear. */
const steps: readonly Step[] = [
  ['tab', 'Timeline', 'app-dials'],
  ['tab', 'Recordings', 'page-vantelle-landing app-menu'],
  ['press', 'Animals', 'app-menu app-menu'],
  ['press', 'Animal Treatments', 'page-animal-treatments-list'],
  ['tab', 'Withholding', 'page-animal-treatments-list .on:nth-child(2)'],
  ['tab', 'Completed', 'page-animal-treatments-list .on:nth-child(3)'],
  ['tab', 'Treating', 'page-animal-treatments-list .on:nth-child(1)'],
  ['press', / Due /, 'page-treatment-detail'],
  ['press', 'EDIT', 'page-add-treatment'],
  ['press', 'Next', 'page-add-treatment app-drug'],
  ['press', 'CANCEL', 'page-treatment-detail'],
  ['press', 'Back', 'page-animal-treatments-list'],
  ['press', 'Back', 'page-vantelle-landing'],
  ['press', 'Land', 'app-folding-section:nth-child(2) app-menu'],
  ['press', /^Grazing/, 'page-feed-records-list'],
  ['press', /^Herd 1/, 'page-feed-detail'],
  ['press', 'EDIT', 'page-add-feed'],
  ['press', 'CANCEL', 'page-feed-detail'],
  ['press', 'Reports', 'page-reports-landing'],
  ['press', 'Animals', 'page-animal-reports-landing'],
  ['press', 'Last Season', 'page-animal-reports-landing .on:last-child'],
  ['press', 'Treatments', 'page-treatments-report'],
  ['press', 'Record', 'page-record'],
  ['press', 'Animal Treatments', 'page-add-treatment'],
  ['choose', 'Disease/Condition', 'page-add-disease'],
  ['pick', 'Mastitis', 'page-add-treatment'],
  ['press', 'CANCEL', 'ion-modal button'],
  ['press', 'Yes', 'page-record'],
  ['press', 'Cancel', 'page-treatments-report'],
  ['press', 'My Farm', 'page-my-farm-landing'],
  ['press', 'Paddocks', 'page-paddocks-list'],
  ['press', 'Diary', 'page-feed-detail'],
];

export interface Tap {
  /** Its place in the tour, and what was tapped. */
  readonly name: string;
  /** Until the screen changes at all. */
  readonly held: number;
  /** Until the expected text is visible. */
  readonly waited: number;
}

export async function takeTour(phone: OpenApp): Promise<Tap[]> {
  const { page } = phone;
  const screens = screensOf(phone);
  await lookBeforeTouching(page);
  const taps: (Omit<Tap, 'held'> & { at: number })[] = [];
  for (const [place, [how, what, answer]] of steps.entries()) {
    // Looking starts before the tap, so that an answer which appears at once isn't timed too late.
    const shown = drawn(page, answer);
    await (screens[how] as (what: string | RegExp) => Promise<void>)(what);
    const waited = await timeSinceTap(page, shown);
    taps.push({
      name: `${place + 1}. ${what}`,
      waited,
      at: await page.evaluate(() => window.stopwatch.tapped),
    });
  }
  // Read once at the end, because the browser reports a tap's duration only after the screen has
  // been drawn.
  const held = await page.evaluate(() => window.stopwatch.held);
  // `at` only serves to join the two: a tap at 5120 takes `held[5120]`. The observer leaves out
  // events shorter than 16 ms, and such a tap counts as 0.
  return taps.map(({ at, ...tap }) => ({ ...tap, held: held[at] ?? 0 }));
}
