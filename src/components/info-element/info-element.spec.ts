/*
 * Draws real elements from a configuration and checks their text after taps. Only the service that
 * opens links is replaced, by one that notes the addresses in `opened`. The tests read the page
 * through `words` and click through `tap`, which waits until the page has been drawn again.
 */
import { TestBed } from '@angular/core/testing';

import { OpenWebService } from '@/navigation/portal/open-web.service';
import { type InfoElement } from '@/records/practices-info';

import { InfoElementComponent } from './info-element.component';

/**
 * Shared by the tests, so `draw` empties it first.
 */
const opened: string[] = [];

async function draw(element: InfoElement) {
  opened.length = 0;
  const openExternalLink = async (url: string) => void opened.push(url);
  TestBed.configureTestingModule({
    providers: [{ provide: OpenWebService, useValue: { openExternalLink } }],
  });
  const fixture = TestBed.createComponent(InfoElementComponent);
  fixture.componentRef.setInput('infoElementConfig', element);
  await fixture.whenStable();
  const root = fixture.nativeElement as HTMLElement;
  // Looked up anew at each call, since opening or closing a section replaces the elements.
  const texts = () => [...root.querySelectorAll<HTMLElement>('app-marked-text')];
  return {
    root,
    words: () =>
      texts()
        .map(({ textContent }) => textContent)
        .join(' '),
    // The text must match exactly, or nothing is found and the test fails. The click bubbles from
    // the text to the elements around it, as a real tap does.
    tap: async (text: string) => {
      texts()
        .find(({ textContent }) => textContent === text)!
        .click();
      await fixture.whenStable();
    },
  };
}

it('opens and closes a section where it is tapped, and none around it', async () => {
  const { words, tap } = await draw({
    type: 'section',
    level: '2',
    text: 'Cooling',
    compressedElements: [{ type: 'p', text: 'Short...' }],
    expandedElements: [
      { type: 'p', text: 'Long' },
      { type: 'a', text: 'Rules', href: 'https://example.com' },
      { type: 'section', level: '3', text: 'Vats', expandedElements: [{ type: 'p', text: 'Each' }] },
    ],
  });
  expect(words()).toBe('Cooling Short...');
  await tap('Cooling');
  expect(words()).toBe('Cooling Long Rules Vats');
  // The inner section handles this tap and stops it. If it went on, "Cooling" would close and its
  // short text would be back.
  await tap('Vats');
  expect(words()).toBe('Cooling Long Rules Vats Each');
  await tap('Rules');
  expect(opened).toEqual(['https://example.com']);
  // This also proves that the tap on the link left the section open: "Long" is only there to be
  // tapped while it is. A tap on a paragraph closes the section around it.
  await tap('Long');
  expect(words()).toBe('Cooling Short...');
});

it('draws lists of plain items and of items with more in them, in the style that was asked for', async () => {
  const { root } = await draw({
    type: 'ul',
    style: { color: 'red', 'font-weight': '600' },
    items: ['<b>One</b>', { type: 'li', text: 'Two', elements: [{ type: 'ol', items: ['First'] }] }],
  });
  // The first list is the outer one. The text of an item includes the lists inside it, hence
  // "TwoFirst" for the second item and "First" once more for the nested one.
  const list = root.querySelector('ul')!;
  expect(list.style).toMatchObject({ color: 'red', fontWeight: '600' });
  expect([...list.querySelectorAll('li')].map(({ textContent }) => textContent?.trim())).toEqual([
    'One',
    'TwoFirst',
    'First',
  ]);
});
