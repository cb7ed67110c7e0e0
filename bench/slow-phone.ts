import { type BrowserContext, type Page } from 'playwright-core';

import { type OpenApp } from '../e2e/app.ts';
import { startStopwatch } from './stopwatch.ts';

/** How much slower than a desktop a cheap phone is. */
const slowness = 4;

/** Opens an address as a phone opens a closed app: its files load fast, but aren't compiled yet. */
export async function openSlowly(context: BrowserContext, address: string): Promise<Page> {
  const page = await context.newPage();
  await page.addInitScript(startStopwatch);
  const devTools = await context.newCDPSession(page);
  await devTools.send('Network.enable');
  await devTools.send('Network.setCacheDisabled', { cacheDisabled: true });
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowness });
  const url = new URL(address);
  // The animation of a new page doesn't count.
  url.searchParams.set('ionic:animated', 'false');
  await page.goto(url.href, { waitUntil: 'commit' });
  return page;
}

/** The same phone with another page. */
export function holding(phone: OpenApp, page: Page): OpenApp {
  return { ...phone, page };
}

/** The time at which something visible is on the screen. */
export function drawn(page: Page, selector: string): Promise<number> {
  return page.evaluate((selector) => window.stopwatch.drawn(selector), selector);
}

/** Since the last tap. */
export async function timeSinceTap(page: Page, shown: Promise<number>): Promise<number> {
  return (await shown) - (await page.evaluate(() => window.stopwatch.tapped));
}

/** Limits the page's connection to this many bits per second. */
export async function slowDownLine(page: Page, bitsPerSecond: number) {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Network.enable');
  const throughput = bitsPerSecond / 8;
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 100,
    downloadThroughput: throughput,
    uploadThroughput: throughput,
  });
}

/** The compressed size of all files that were loaded by this time, in kilobytes. */
export function sizeLoadedBy(page: Page, moment: number): Promise<number> {
  return page.evaluate((moment) => {
    const entries = [
      ...performance.getEntriesByType('navigation'),
      ...performance.getEntriesByType('resource'),
    ];
    const files = (entries as PerformanceResourceTiming[]).filter(({ responseEnd }) => responseEnd <= moment);
    return files.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0) / 1000;
  }, moment);
}

/** The page's memory after garbage collection, in megabytes. */
export async function usedMemory(page: Page): Promise<number> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  await devTools.detach();
  return usedSize / 1e6;
}
