/*
 * Checks that a page still waiting for its data shows no text that disappears once the data is
 * there. Every page in the page table is opened twice: first with working storage, to collect the
 * texts of the finished page, then with storage that never answers, to collect those of the
 * loading one. A loading text is accepted if some finished text begins with it.
 */
import { inject, Injector } from '@angular/core';

import { type WayTo } from '@/navigation/way-to';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { pageTable } from '@/shell/page-table';

import { pageSamples } from './development/page-samples';
import { farmTime } from './farm-time';
import { type Screen } from './season/screen';
import { startSampleApp, type TestApp } from './season/test-app';

let app: TestApp;
beforeAll(async () => {
  vi.useFakeTimers({ now: farmTime('2026-10-14 08:00'), toFake: ['Date'] });
  app = await startSampleApp(() => Date.now());
  app.leftOpen.close();
});
afterAll(() => {
  app.end();
  vi.useRealTimers();
});

/** Also those of each tab. Digits stand for any others: a date may be proposed until more is known. */
async function textsOf(page: Screen): Promise<string[]> {
  const texts: string[] = [];
  // Walks the text nodes one by one, so each piece of text is judged alone. Text directly or
  // deeper inside a "waiting" element is skipped, as it is expected to go.
  const read = () => {
    const nodes = document.createTreeWalker(page.element, NodeFilter.SHOW_TEXT);
    while (nodes.nextNode()) {
      const { parentElement, textContent } = nodes.currentNode;
      if (!parentElement?.closest('.waiting')) texts.push(textContent!.trim().replace(/\d/g, '0'));
    }
  };
  read();
  for (const tab of page.element.querySelectorAll<HTMLElement>('[role=tab]')) {
    tab.click();
    await app.settle();
    read();
  }
  return texts;
}

it('says nothing while a page loads that it takes back afterwards', async () => {
  const samples: Partial<Record<string, () => unknown>> = pageSamples(app.run(() => inject(Injector)));
  // A page without a sample is opened with empty parameters. Promise.all keeps the order of the
  // table, on which the indexes below rely.
  const ways = await Promise.all(
    Object.keys(pageTable).map(async (name) => [name, (await samples[name]?.()) ?? {}] as unknown as WayTo),
  );
  const openAll = async () => {
    const pages: Screen[] = [];
    for (const way of ways) pages.push(await app.open(way));
    return pages;
  };
  const loaded = await openAll();
  // Some pages first let the phone paint what was tapped.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await app.settle();
  const said: string[][] = [];
  for (const page of loaded) said.push(await textsOf(page));
  for (const page of loaded) page.close();

  const storage = app.get(SessionStorageService);
  // A promise that stays pending holds the pages in their loading state for as long as they are
  // read.
  const never = () => new Promise<never>(() => undefined);
  vi.spyOn(storage, 'loadValue').mockImplementation(never);
  vi.spyOn(storage, 'loadValues').mockImplementation(never);
  vi.spyOn(storage, 'changeValues').mockImplementation(never);
  const takenBack: string[] = [];
  for (const [index, page] of (await openAll()).entries()) {
    // Both passes open the pages in the same order, so the index finds the finished texts of the
    // same page. "Due 3 Jun" is read as "Due 0 Jun" and accepted if the finished page says "Due 9
    // Jun 2026", read as "Due 0 Jun 0000".
    const early = (await textsOf(page)).filter((text) => !said[index].some((one) => one.startsWith(text)));
    if (early.length) takenBack.push(`${ways[index][0]}: ${early.join(' | ')}`);
    page.close();
  }
  expect(takenBack).toEqual([]);
}, 60_000);
