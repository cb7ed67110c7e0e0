import { type DBSchema, openDB } from 'idb';

import type {} from '../stopwatch.ts';
import { EmptyPage } from './empty.page';

interface Texts extends DBSchema {
  texts: { key: string; value: string };
}

const database = openDB<Texts>('baseline', 1, {
  upgrade: (created) => void created.createObjectStore('texts'),
});

/** Stores a text for the other measures. */
export async function keep(text: string) {
  await (await database).put('texts', text, 'farm');
}

/** From the response until its text is stored. */
export async function download(address: string, body: string): Promise<number> {
  const answer = await fetch(address, { method: 'POST', body });
  const text = await answer.text();
  JSON.parse(text);
  await (await database).put('texts', text, 'answer');
  const [{ responseEnd }] = performance.getEntriesByName(address) as PerformanceResourceTiming[];
  return performance.now() - responseEnd;
}

/** Reads and parses the farm's text, and shows a page. */
export async function openPage(): Promise<number> {
  const texts = await database;
  const start = performance.now();
  JSON.parse((await texts.get('texts', 'farm'))!);
  await document.querySelector('ion-nav')!.push(EmptyPage);
  return (await window.stopwatch.drawn('page-empty ~ page-empty p')) - start;
}

/** Reads, parses and writes the farm's text. */
export async function rewrite(): Promise<number> {
  const texts = await database;
  const start = performance.now();
  const farm = JSON.parse((await texts.get('texts', 'farm'))!);
  await texts.put('texts', JSON.stringify(farm), 'farm');
  return performance.now() - start;
}
