// `npm run gallery` opens the gallery of building blocks (src/testing/gallery) on port 8101, `--port N` on another.
// `npm run gallery pictures [NAME…]` leaves a picture of each of its screens in .cache/gallery, on two sizes of phone.
import { chromium } from 'playwright-core';

import { output, run } from './tools.ts';

/** Until a page has come in and its records are there. */
const settling = 500;
const phones = [
  { width: 390, height: 844 },
  { width: 360, height: 640 },
];
const [task, ...words] = process.argv.slice(2);

if (task === 'pictures') {
  if (!run('ng', 'build', '--configuration', 'gallery')) process.exit(1);
  await takePictures(words);
} else {
  run('ng', 'serve', '--configuration', 'gallery', ...process.argv.slice(2));
}

async function takePictures(wanted: string[]) {
  const browser = await chromium.launch({ executablePath: output('which', 'chromium').trim() });
  for (const viewport of phones) {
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
      await page.waitForTimeout(settling);
      await page.screenshot({ path: `.cache/gallery/${name}-${viewport.width}.png` });
    }
    await page.close();
  }
  await browser.close();
}
