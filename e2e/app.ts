import { type AddressInfo } from 'node:net';

import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';

import { type RunningRecordServer, startRecordServer } from '../dev-server/main.ts';
import { provideChromium } from '../scripts/chromium.ts';
import { serveFolder } from '../scripts/static-server.ts';
import { appAddress } from '../scripts/tools.ts';
import { putPhoneBehind } from './phone/phone-bridge.ts';
import { type FakePhone } from './phone/fake-phone.ts';
import { lookBeforeTouching } from './steady-screen.ts';

export const phone = { width: 390, height: 844 };
export const smallPhone = { width: 360, height: 640 };

export interface AppOptions {
  viewport?: typeof phone;
  /** Device pixels for each CSS pixel. */
  sharpness?: number;
  /** What the phone's clock shows when the app opens. */
  now?: Date;
  /** The phone's own time zone; farms keep theirs. */
  timezoneId?: string;
  /** Opens the build for phones, with this phone behind it. */
  device?: FakePhone;
  /** Opens the build for developers, in which each page has an address. */
  withAddresses?: boolean;
  /** Whether the service worker may cache the app's files. Default: true. */
  serviceWorkers?: 'allow' | 'block';
}

/** One phone with the built app open, and the record server it talks to. */
export interface OpenApp {
  readonly page: Page;
  readonly context: BrowserContext;
  readonly records: RunningRecordServer;
  /** Uncaught errors and console errors since the app was opened. */
  readonly faults: string[];
  /** Completes when the browser has all files of the app. Until then it may hold up requests for seconds. */
  whole(): Promise<void>;
  goOffline(): Promise<void>;
  goOnline(): Promise<void>;
  /** Loads the app again, as after it was closed. */
  restart(): Promise<void>;
  close(): Promise<void>;
}

let browser: Promise<Browser> | undefined;
const sites = new Map<string, ReturnType<typeof serveFolder>>();

/** Opens the built app in a browser without stored data, on a record server with fresh sample farms. */
export async function openApp(options: AppOptions = {}): Promise<OpenApp> {
  // The sample farms' records are as old as on the phone's date, whenever the flow runs.
  const ahead = options.now ? options.now.getTime() - Date.now() : 0;
  const records = await startRecordServer({ port: 0, clock: { time: () => Date.now() + ahead } });
  return withCleanUp(await openPhone(records, options), () => records.stop());
}

/** Opens the app on a second phone, with the same record server. */
export async function openPhone(records: RunningRecordServer, options: AppOptions = {}): Promise<OpenApp> {
  browser ??= chromium.launch({
    executablePath: provideChromium(),
    args: ['--disable-background-networking', '--disable-component-update'],
  });
  const { device, sharpness = 2, viewport = phone } = options;
  const site = serve(device ? 'dist/device' : options.withAddresses ? 'dist/development' : 'dist/browser');
  const context = await (
    await browser
  ).newContext({
    viewport,
    screen: viewport,
    timezoneId: options.timezoneId ?? 'Pacific/Auckland',
    locale: 'en-NZ',
    hasTouch: true,
    deviceScaleFactor: sharpness,
    serviceWorkers: options.serviceWorkers,
  });
  if (options.now) await context.clock.install({ time: options.now });
  if (device) {
    device.recordServer = new URL(records.address).origin;
    await putPhoneBehind(context, device);
  }
  const page = await context.newPage();
  await lookBeforeTouching(page);
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(error.stack ?? error.message));
  page.on('console', (line) => line.type() === 'error' && faults.push(line.text()));

  const { port } = (await site).address() as AddressInfo;
  const home = appAddress(port, records);
  await page.goto(home);
  const keepsFiles = !device && !options.withAddresses && options.serviceWorkers !== 'block';
  const whole = async () => void (keepsFiles && (await page.evaluate(wholeAppAtHand)));
  return {
    page,
    context,
    records,
    faults,
    whole,
    // Phones have the app's files installed: only its requests need a network.
    goOffline: async () => {
      if (device) return device.changeNetwork('none');
      await whole();
      await context.setOffline(true);
    },
    goOnline: () => device?.changeNetwork('wifi') ?? context.setOffline(false),
    restart: async () => void (await page.goto(home)),
    close: () => context.close(),
  };
}

/** Until the service worker has all files of the app, it delays requests. */
async function wholeAppAtHand(): Promise<void> {
  const { serviceWorker } = navigator;
  const takesOver = new Promise((resolve) => serviceWorker.addEventListener('controllerchange', resolve));
  if (!serviceWorker.controller) await takesOver;
  await fetch('index.html');
}

function serve(folder: string): ReturnType<typeof serveFolder> {
  const site = sites.get(folder) ?? serveFolder(folder, 0);
  sites.set(folder, site);
  return site;
}

function withCleanUp(app: OpenApp, cleanUp: () => Promise<void>): OpenApp {
  return { ...app, close: () => app.close().finally(cleanUp) };
}

/** Closes the browser that all flows of a file share. */
export async function closeBrowser(): Promise<void> {
  await (await browser)?.close();
  for (const site of sites.values()) (await site).close();
  sites.clear();
  browser = undefined;
}
