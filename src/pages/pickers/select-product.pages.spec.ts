/*
 * Tests picking a feed that is stored once for each origin. The picker offers the three barleys as
 * one entry, a modal then asks for the origin, and the answer has to lead back to the one product
 * that matches.
 */
import { TestBed } from '@angular/core/testing';

import { NavigationService } from '@/navigation/navigation.service';
import { FeedCountryOfOriginModalPage } from '@/pages/dialogs/feed-country-of-origin-modal.page';
import { type FeedProduct } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { product } from '@/testing/land';
import { providePages, startTestApp } from '@/testing/pages';

import { FeedSelectProductPage } from './select-product.pages';

/**
 * Alike in name, manufacturer and category, so that only the origin tells them apart.
 */
const barley = ['NZ Origin', 'Non-NZ Origin', 'Origin Unknown'].map((origin) => ({
  ...product<FeedProduct>('Barley', { manufacturer: 'Port', category: 'Grains', origin }),
  externalGUID: origin,
}));

it('asks where a feed is from that comes from several countries, and brings back that one', async () => {
  const farm = { load: async (list: string) => (list === 'feedProducts' ? barley : []) };
  // `AboutPage` gives the picker a page to return to.
  const pages = {
    AboutPage: { AboutPage: FeedSelectProductPage },
    FeedSelectProductPage: { FeedSelectProductPage },
    FeedCountryOfOriginModalPage: { FeedCountryOfOriginModalPage },
  };
  TestBed.configureTestingModule({
    providers: [providePages(pages), { provide: FarmService, useValue: farm }],
  });
  const fixture = await startTestApp();
  const navigation = TestBed.inject(NavigationService);
  await navigation.push('AboutPage');
  // Not awaited yet, as the answer comes only after the taps below.
  const picked = navigation.ask('FeedSelectProductPage', {});
  await navigation.getActiveNavController().idle();
  await fixture.whenStable();

  const tap = async (text: string) => {
    // The page underneath runs the same component and can show the same buttons, so the last match
    // is taken.
    const find = () =>
      [...document.querySelectorAll<HTMLElement>('button')].findLast(
        (one) => one.textContent.trim() === text,
      );
    await vi.waitUntil(find);
    find()!.click();
    await fixture.whenStable();
  };
  await tap('Port');
  await tap('Barley');
  await tap('International');
  // "International" stands for "Non-NZ Origin", the second barley.
  expect(await picked).toEqual(barley[1]);
  await navigation.getActiveNavController().idle();
  expect(navigation.getActiveNavController().length()).toBe(1);
});
