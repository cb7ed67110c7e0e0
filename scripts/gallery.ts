// `npm run gallery` opens the gallery of building blocks (src/testing/gallery) on port 8102, `--port N` on another.
// `npm run gallery pictures [NAME…]` leaves a picture of each of its screens in .cache/gallery, on two sizes of
// phone, and on the small one as somebody sees it who has set the phone's text to twice its size.
import { chromium } from 'playwright-core';

import { provideChromium } from './chromium.ts';
import { run } from './tools.ts';

/** Until a page has come in and its records are there. */
const settling = 500;
const phones = [
  { name: '390', viewport: { width: 390, height: 844 }, text: 1 },
  { name: '360', viewport: { width: 360, height: 640 }, text: 1 },
  { name: 'large-text', viewport: { width: 360, height: 640 }, text: 2 },
];
const [task, ...words] = process.argv.slice(2);

if (task === 'pictures') {
  if (!run('ng', 'build', '--configuration', 'gallery')) process.exit(1);
  await takePictures(words);
} else {
  run('ng', 'serve', '--configuration', 'gallery', ...process.argv.slice(2));
}

async function takePictures(wanted: string[]) {
  const browser = await chromium.launch({ executablePath: provideChromium() });
  for (const { name: phone, viewport, text } of phones) {
    const page = await browser.newPage({ viewport, hasTouch: true, deviceScaleFactor: 1.5 });
    page.on('pageerror', (error) => console.error(error));
    page.on('console', (message) => message.type() === 'error' && console.error(message.text()));
    await page.route('http://gallery/**', (route) => {
      const file = new URL(route.request().url()).pathname.slice(1) || 'index.html';
      return route.fulfill({ path: `dist/gallery/${file}` });
    });
    await page.goto('http://gallery/');
    const names = wanted.length ? wanted : await page.locator('.row').allInnerTexts();
    for (const name of names) {
      await page.goto(`http://gallery/#${name}`);
      await page.reload({ waitUntil: 'load' });
      await page.addStyleTag({ content: `:root { font-size: ${100 * text}% }` });
      await page.waitForTimeout(settling);
      await page.screenshot({ path: `.cache/gallery/${name}-${phone}.png` });
    }
    await page.close();
  }
  await browser.close();
}
