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
    for (let name = waiting.shift(); name; name = waiting.shift()) {
      const found = await faultsOf(app, name);
      if (found.length) faults[name] = found;
    }
    await app.close();
  };
  await Promise.all([openPages(), openPages(), openPages(), openPages()]);
  await records.stop();
  expect(pageNames.length).toBeGreaterThan(100);
  expect(faults).toEqual({});
}, 300_000);

async function faultsOf(app: OpenApp, name: string): Promise<string[]> {
  const { page } = app;
  app.faults.length = 0;
  await page.evaluate((name) => (location.hash = name), name);
  const found: string[] = [];
  const opened = page.locator(`page-${segmentOf(name)}`).last();
  await opened.waitFor().catch(() => found.push('does not open'));
  for (const textSize of ['16px', '32px']) {
    await page.evaluate(setTextSize, textSize);
    await page.evaluate(stillness);
    found.push(...(await screenFaults(page)).map((fault) => `${textSize}: ${fault}`));
  }
  return [...app.faults, ...found];
}

/** What is arranged by the letters that have room is arranged anew only when it is drawn again. */
function setTextSize(size: string) {
  document.documentElement.style.fontSize = size;
  document.body.style.display = 'none';
  document.body.getBoundingClientRect();
  document.body.style.display = '';
}

/** Until the page has come in and shows its records. */
async function stillness(): Promise<void> {
  const isMoving = () =>
    document.getAnimations().some((it) => Number.isFinite(it.effect?.getComputedTiming().endTime));
  let text: string;
  do {
    text = document.body.innerText;
    await new Promise((resolve) => setTimeout(resolve, 200));
  } while (isMoving() || document.body.innerText !== text);
}
