import { startRecordServer } from '../../dev-server/main.ts';
import { pageNames, segmentOf } from '../../scripts/page-table.ts';
import { closeBrowser, type OpenApp, openPhone, smallPhone } from '../app.ts';
import { screenFaults } from '../screen-faults.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('opens every page, to be read, heard and tapped with the usual and with the largest text', async () => {
  const records = await startRecordServer({ port: 0 });
  const waiting = [...pageNames];
  const faults: Record<string, string[]> = {};
  const openPages = async () => {
    const app = await openPhone(records, {
      viewport: smallPhone,
      withAddresses: true,
      serviceWorkers: 'block',
    });
    await signIn(app);
    for (let address = waiting.shift(); address; address = waiting.shift()) {
      const found = await faultsOf(app, address);
      if (found.length) faults[address] = found;
      // With a complete record, a form has let us through its steps. A new one starts empty.
      const isForm = await app.page.locator('app-record-form app-stage-track').count();
      if (isForm && pageNames.includes(address)) waiting.push(`${address}={}`);
    }
    await app.close();
  };
  await Promise.all([openPages(), openPages(), openPages(), openPages()]);
  await records.stop();
  expect(pageNames.length).toBeGreaterThan(100);
  expect(faults).toEqual({});
}, 300_000);

/** Of all that a page shows: folded open, under each tab and in each step. */
async function faultsOf({ page, faults }: OpenApp, address: string): Promise<string[]> {
  faults.length = 0;
  await page.evaluate((address) => (location.hash = address), address);
  const found = new Set<string>();
  const opened = page.locator(`page-${segmentOf(address.replace(/=.*/, ''))}`).last();
  await opened.waitFor().catch(() => found.add('does not open'));

  const screen = page.locator('body');
  const seen = new Set<string>();
  /** False where nothing new is to be seen, or the page has closed. */
  const see = async () => {
    await screen.evaluate(unfold);
    const text = await screen.innerText();
    if (seen.has(text) || !(await opened.count())) return false;
    seen.add(text);
    for (const textSize of ['16px', '32px']) {
      await page.evaluate(setTextSize, textSize);
      for (const fault of await screenFaults(page)) found.add(`${textSize}: ${fault}`);
    }
    return true;
  };

  await see();
  for (const tab of await opened.getByRole('tab').all()) {
    await tab.evaluate(tap);
    await see();
  }
  const next = opened.getByRole('button', { name: 'Next', exact: true, disabled: false });
  while (await next.count()) {
    await next.evaluate(tap);
    if (!(await see())) break;
  }
  const isStuck = await opened.getByRole('button', { name: 'Next', exact: true, disabled: true }).count();
  if (isStuck && !address.includes('=')) found.add('needs a complete record to go on');
  return [...faults, ...found];
}

const tap = (control: HTMLElement) => control.click();

/** Opens what is folded, and then what is folded within. Of several that open in turns, the first one stays open. */
async function unfold(): Promise<void> {
  const tapped = new Set<HTMLElement>();
  for (let level = 0; level < 3; level++) {
    for (const folded of [...document.querySelectorAll<HTMLElement>('[aria-expanded=false]')].reverse()) {
      if (tapped.has(folded) || !folded.checkVisibility()) continue;
      tapped.add(folded);
      folded.click();
      // The app draws first what the tap has changed.
      await new Promise((resolve) => setTimeout(resolve));
    }
  }
}

/** What is arranged by the letters that have room is arranged anew only when it is drawn again. */
function setTextSize(size: string) {
  document.documentElement.style.fontSize = size;
  document.body.style.display = 'none';
  document.body.getBoundingClientRect();
  document.body.style.display = '';
}
