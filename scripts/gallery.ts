// `npm run gallery` opens the gallery of building blocks (src/testing/gallery) on port 8101, `--port N` on another.
// `npm run gallery pictures [NAME…]` leaves a picture of each of its screens in .cache/gallery, on two sizes of
// phone, and as somebody sees it who has set the phone's text to half as large again.
import { chromium } from 'playwright-core';

import { output, run } from './tools.ts';

/** Until a page has come in and its records are there. */
const settling = 500;
const phones = [
  { name: '390', viewport: { width: 390, height: 844 }, text: 1 },
  { name: '360', viewport: { width: 360, height: 640 }, text: 1 },
  { name: 'large-text', viewport: { width: 390, height: 844 }, text: 1.5 },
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
      await page.evaluate(enlargeText, text);
      await page.waitForTimeout(settling);
      await page.screenshot({ path: `.cache/gallery/${name}-${phone}.png` });
    }
    await page.close();
  }
  await browser.close();
}

/** As a phone does it: texts grow, boxes stay. */
function enlargeText(times: number) {
  const { style } = document.documentElement;
  for (const rule of [...document.styleSheets].flatMap((sheet) => [...sheet.cssRules])) {
    if (!(rule instanceof CSSStyleRule) || rule.selectorText !== ':root') continue;
    for (const name of [...rule.style].filter((name) => name.startsWith('--text'))) {
      style.setProperty(name, `${times * Number.parseFloat(rule.style.getPropertyValue(name))}px`);
    }
  }
}
