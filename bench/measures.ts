/*
 * Measures the app in a browser that acts as a phone, and next to it a baseline to compare with.
 * `takeTurn` gathers the speed figures, while `measureMemory` and `measureSignOnAfar` each give
 * one figure for both sides. Pages of one phone share a browser context, so a page opened later
 * finds the session and records that signing in left there. Pages from `openSlowly` carry
 * `window.stopwatch`, and the timings are differences between the moments that it notes. Many
 * steps start on the screen where the step before ended, so their order matters.
 */
import { type Page, type Request } from 'playwright-core';

import { type RunningRecordServer } from '../dev-server/main.ts';
import { type OpenApp, openPhone } from '../e2e/app.ts';
import { screensOf } from '../e2e/screens.ts';
import { logIn, signIn } from '../e2e/sign-in.ts';
import {
  drawn,
  holding,
  openSlowly,
  sizeLoadedBy,
  slowDownLine,
  timeSinceTap,
  usedMemory,
} from './slow-phone.ts';
import { takeTour, type Tap } from './tour.ts';

/** Times are in milliseconds. */
export interface Figures {
  /**
   * Since the page was requested, until a button of the to-do groups is visible.
   */
  opening: number;
  openingAfterYears: number;
  list: number;
  report: number;
  /**
   * From the tap on Save until the transaction that writes the treatments is complete.
   */
  saving: number;
  /**
   * From the end of the response until the last of its channels is stored.
   */
  download: number;
  tap: number;
  /** In seconds. */
  signOn: number;
  /** In megabytes. */
  memory: number;
  /** In kilobytes. */
  bytes: number;
}

/** The app's time, and that of the baseline for the same work. */
export interface Turn {
  app: Partial<Figures>;
  baseline: Partial<Figures>;
  /** Of a tour through nine years of records. */
  taps?: Tap[];
}

/** A farm with three years of records. */
const owner = ['mere', 'acre'] as const;
/** A farm with nine years of records. */
const ownerAfterYears = ['hemi', 'ages'] as const;
/**
 * Saving a treatment writes this key. With `:settled` after it, it's the key of the text that the
 * baseline works with.
 */
const treatmentsKey = 'feed:TORV_GENERIC_TREATMENTS:30077';

/**
 * On a new phone: signs in, opens the app, looks at the treatments and at a report on them, and records one more. Then
 * the baseline's turn.
 */
export async function takeTurn(
  records: RunningRecordServer,
  phoneAfterYears: OpenApp,
  baselineAddress: string,
): Promise<Turn> {
  const phone = await openPhone(records, { serviceWorkers: 'block' });
  const home = phone.page.url();
  // Only the address of this page is needed. The measured pages are opened anew, because the
  // stopwatch has to be in place before a page's own scripts run.
  await phone.page.close();

  // Comes first because it signs the phone in: `opening` below is then that of a phone that
  // already holds its records. The baseline sends the same request again later.
  const { request, download } = await measureSignOn(phone, home);
  const pageAfterYears = await openSlowly(phoneAfterYears.context, home);
  const openingAfterYears = await drawn(pageAfterYears, 'app-todo-groups button');
  // Work left over from the start would otherwise delay the first taps of the tour.
  await rest(pageAfterYears);
  const taps = await takeTour(holding(phoneAfterYears, pageAfterYears));
  await pageAfterYears.close();
  const page = await openSlowly(phone.context, home);
  const opening = await drawn(page, 'app-todo-groups button');
  const bytes = await sizeLoadedBy(page, opening);
  const list = await openTreatments(page);
  // The properties are evaluated from top to bottom, and that order counts: the report is reached
  // from the list that `openTreatments` left open, and `recordTreatment` comes last because it
  // makes the page believe that it's offline.
  const app = {
    opening,
    openingAfterYears,
    download,
    bytes,
    list,
    report: await openReport(holding(phone, page)),
    saving: await recordTreatment(holding(phone, page)),
  };
  // A database belongs to one origin, so the text is read in the app's page while that is still
  // open, and handed to the baseline from here.
  const farm = await page.evaluate(readText, `${treatmentsKey}:settled`);
  await page.close();

  const baselinePage = await openSlowly(phone.context, baselineAddress);
  const baselineOpening = await drawn(baselinePage, 'page-empty p');
  // `openingAfterYears` is compared with the app's own opening on three years of records, so this
  // pair shows what six more years cost.
  const baseline = {
    opening: baselineOpening,
    bytes: await sizeLoadedBy(baselinePage, baselineOpening),
    openingAfterYears: opening,
    ...(await measureBaseline(baselinePage, farm, request)),
  };
  // The phone with nine years of records stays open: it belongs to the caller, who can use it for
  // another turn.
  await phone.close();
  return { app, baseline, taps };
}

/** A phone with nine years of records. */
export async function openPhoneAfterYears(records: RunningRecordServer): Promise<OpenApp> {
  const phone = await openPhone(records, { serviceWorkers: 'block' });
  await signIn(phone, ...ownerAfterYears);
  await phone.page.close();
  return phone;
}

async function measureSignOn(phone: OpenApp, home: string) {
  const page = await openSlowly(phone.context, home);
  // Waiting has to begin before the sign-in, or the request could pass unnoticed.
  const [request] = await Promise.all([
    page.waitForRequest('**/Feed/List'),
    signIn(holding(phone, page), ...owner),
  ]);
  // The channels are stored one by one, and the last one counts. If the response ends at 2000 and
  // two channels are stored at 2300 and 2450, the result is 450.
  const download = await page.evaluate((address) => {
    const [{ responseEnd }] = performance.getEntriesByName(address) as PerformanceResourceTiming[];
    const channels = Object.entries(window.stopwatch.stored).filter(([key]) => key.startsWith('feed:'));
    return Math.max(...channels.map(([, time]) => time)) - responseEnd;
  }, request.url());
  await page.close();
  return { request, download };
}

async function openTreatments(page: Page): Promise<number> {
  await rest(page);
  // Looking starts before the tap, so the list can't appear unobserved. Nothing may match the
  // selector yet, or the time found would lie before the tap.
  const shown = drawn(page, 'page-animal-treatments-list .place');
  await page.locator('app-todo-groups button').first().click();
  return timeSinceTap(page, shown);
}

async function openReport(phone: OpenApp): Promise<number> {
  const { page } = phone;
  const { press } = screensOf(phone);
  await press('Reports');
  await press('Animals');
  await press('Last Season');
  await rest(page);
  // Each click overwrites `tapped`, so the three taps that led here don't count, only the one on
  // Treatments.
  const shown = drawn(page, 'page-treatments-report app-record-groups button');
  await press('Treatments');
  return timeSinceTap(page, shown);
}

async function measureBaseline(page: Page, farm: string, download: Request) {
  await rest(page);
  // `openPage` and `rewrite` both read this text, so it has to be stored before they run.
  await page.evaluate(async (text) => (await window.baselineWork()).keep(text), farm);
  const list = await page.evaluate(async () => (await window.baselineWork()).openPage());
  // Opening the one page stands for both the list and the report. The download repeats the app's
  // own request, with the same address and body.
  return {
    list,
    report: list,
    saving: await page.evaluate(async () => (await window.baselineWork()).rewrite()),
    download: await page.evaluate(
      async ([address, body]) => (await window.baselineWork()).download(address, body),
      [download.url(), download.postData()!] as const,
    ),
  };
}

/** Waits until the app is idle. */
function rest(page: Page) {
  // A fixed pause that checks nothing. One turn makes five of them, which adds 15 seconds.
  return page.waitForTimeout(3000);
}

/** Fills in a new treatment and saves it without a connection. */
async function recordTreatment(phone: OpenApp): Promise<number> {
  const { page } = phone;
  const { press, choose, fill } = screensOf(phone);
  // Only the record server is unreachable: phones have the app's files installed.
  await page.evaluate(() => Object.defineProperty(navigator, 'onLine', { get: () => false }));
  await press('Record');
  await press('Animal Treatments');
  await choose('Disease/Condition', 'Mastitis');
  await fill('Animal ID', '407');
  await press('Next');
  await choose('Treatment', 'Clarivane LC');
  await press('Populate with last treatment');
  await rest(page);
  await press('Save');
  return page.evaluate(async (key) => {
    const { stopwatch } = window;
    // Before the first write the entry is `undefined`, and comparing that with a number is false.
    // Hence the negated `>`: with `<=` the loop would end at once and the result would be NaN. A
    // write from before the tap doesn't end it either.
    while (!(stopwatch.stored[key] > stopwatch.tapped))
      await new Promise((resolve) => setTimeout(resolve, 50));
    // Both moments were noted as they happened, so looking only every 50 ms doesn't distort the
    // difference.
    return stopwatch.stored[key] - stopwatch.tapped;
  }, treatmentsKey);
}

/**
 * Playwright sends this function to the page as source text, so it can't use anything outside
 * itself. Without a version number, `open` takes the database as it is.
 */
function readText(key: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('TORV');
    opening.onerror = () => reject(opening.error);
    opening.onsuccess = () => {
      const reading = opening.result.transaction('SessionData').objectStore('SessionData').get(key);
      reading.onerror = () => reject(reading.error);
      reading.onsuccess = () => resolve(reading.result);
    };
  });
}

/** Opens and closes 100 pages. */
export async function measureMemory(records: RunningRecordServer): Promise<Turn> {
  const phone = await openPhone(records, { serviceWorkers: 'block' });
  await signIn(phone, ...owner);
  const list = phone.page.locator('page-animal-treatments-list');
  const detail = phone.page.locator('page-treatment-detail');
  const lookAtCow = async () => {
    await phone.page.locator('app-todo-groups button').first().click();
    await list.locator('.place').first().click();
    // The detail lies on top of the list, so it's closed first. Waiting until each page has left
    // the document brings every round back to where it began.
    for (const open of [detail, list]) {
      await open.getByRole('button', { name: 'Back' }).click();
      await open.waitFor({ state: 'detached' });
    }
  };
  // Code that the browser has compiled for these pages stays in memory.
  for (let times = 0; times < 20; times++) await lookAtCow();
  // The app is its own baseline: a reading after 20 rounds, or 40 pages. What the second reading
  // has on top is what the next 100 pages left behind.
  const baseline = { memory: await usedMemory(phone.page) };
  for (let times = 0; times < 50; times++) await lookAtCow();
  const app = { memory: await usedMemory(phone.page) };
  await phone.close();
  return { app, baseline };
}

/** Signs in on a new phone with a slow connection. The baseline is the time to transfer the farm's records. */
export async function measureSignOnAfar(records: RunningRecordServer): Promise<Turn> {
  const bitsPerSecond = 1.5e6;
  const phone = await openPhone(records, { serviceWorkers: 'block' });
  const page = await openSlowly(phone.context, phone.page.url());
  await phone.page.close();
  await slowDownLine(page, bitsPerSecond);
  // Starts before the log-in, so that the request isn't missed. A timeout of 0 switches off
  // Playwright's limit, which a long transfer could exceed.
  const downloaded = page.waitForEvent('requestfinished', {
    predicate: (request) => request.method() === 'POST' && request.url().endsWith('/Feed/List'),
    timeout: 0,
  });
  await logIn(holding(phone, page), ...owner);
  const time = await timeSinceTap(page, drawn(page, 'page-eula, page-welcome, page-vantelle-landing'));
  const { responseBodySize } = await (await downloaded).sizes();
  await phone.close();
  // Bytes times 8 are bits: 3,000,000 bytes at 1.5 million bits per second give 16 seconds. The
  // line's latency isn't part of this baseline.
  return { app: { signOn: time / 1000 }, baseline: { signOn: (8 * responseBodySize) / bitsPerSecond } };
}
