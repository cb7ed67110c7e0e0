import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { NavigationService } from '@/navigation/navigation.service';
import { ProductLine } from '@/records/land/lines';
import { type AgrichemicalProduct, type FeedProduct } from '@/records/products';
import { button, field, tap, type } from '@/testing/fields';
import { ofProduct, product } from '@/testing/land';

import { chemicalCards } from './agrichemical-products';
import { feedCards } from './feed-products';
import { type ProductCards } from './product-cards';
import { ProductCardsComponent } from './product-cards.component';

const products = {
  Oil: product<AgrichemicalProduct>('Oil', { unit: 'Litres' }),
  Salt: product<AgrichemicalProduct>('Salt', { unit: 'kg' }),
  Hay: product<FeedProduct>('Hay', { unit: 'Bales' }),
};

@Component({
  imports: [ProductCardsComponent],
  template: ` <app-product-cards [of]="cards()" [(value)]="lines" [products]="products" /> `,
})
class Page {
  readonly cards = signal<ProductCards<never>>(chemicalCards);
  readonly products = Object.values(products) as never[];
  readonly lines = signal<ProductLine[]>([]);
}

async function open(cards: ProductCards<never> = chemicalCards, given: ProductLine[] = []) {
  let taps = performance.now();
  const ask = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: NavigationService, useValue: { ask } }] });
  const fixture = TestBed.createComponent(Page);
  fixture.componentInstance.cards.set(cards);
  fixture.componentInstance.lines.set(given);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  return {
    fixture,
    async choose(name: keyof typeof products) {
      // Taps that follow this fast are taken for one.
      vi.spyOn(performance, 'now').mockReturnValueOnce((taps += 1000));
      ask.mockResolvedValueOnce(products[name]);
      field(fixture, cards.label)!.click();
      await fixture.whenStable();
    },
    lines: () =>
      fixture.componentInstance
        .lines()
        .map(({ active, amount, unit, productExternalGUID }) =>
          active ? `${amount} ${unit} ${productExternalGUID}` : 'none',
        ),
    canAdd: () => element.textContent.includes('Add Another'),
    canRemove: () => element.textContent.includes('Remove Chemical'),
  };
}

it('tells how much of each chemical was sprayed', async () => {
  const { fixture, choose, lines, canAdd, canRemove } = await open();
  expect([field(fixture, 'Amount'), canAdd(), canRemove()]).toEqual([undefined, false, false]);
  await choose('Oil');
  expect([lines(), canAdd(), canRemove()]).toEqual([['null Litres Oil'], false, true]);
  await type(fixture, 'Amount', '250');
  await tap(fixture, 'ml');
  await choose('Oil');
  expect(lines()).toEqual(['250 ml Oil']);

  await tap(fixture, 'Add Another');
  expect(canAdd()).toBe(false);
  await choose('Salt');
  await type(fixture, 'Amount', '1.25');
  await tap(fixture, 'gm');
  expect(lines()).toEqual(['250 ml Oil', '1.25 gm Salt']);
  await choose('Oil');
  expect(lines()).toEqual(['250 ml Oil', 'null Litres Oil']);

  await tap(fixture, 'Remove Chemical');
  await tap(fixture, 'Remove Chemical');
  expect([lines(), canAdd(), canRemove()]).toEqual([['none', 'none'], false, false]);
  await choose('Salt');
  expect(lines()).toEqual(['null kg Salt', 'none']);
});

it('stays on a chemical until another is opened, whatever is typed', async () => {
  const { fixture, choose, lines } = await open(chemicalCards, [
    ofProduct('2 Litres of Oil'),
    new ProductLine(),
    new ProductLine(),
  ]);
  await choose('Salt');
  await type(fixture, 'Amount', '250');
  await tap(fixture, 'gm');
  await type(fixture, 'Amount', '');
  await type(fixture, 'Amount', '25');
  expect(lines()).toEqual(['2 Litres Oil', '25 gm Salt', 'null null null']);
});

it('keeps an amount whose unit is tapped while the phone is too busy to draw it', async () => {
  const { fixture, lines } = await open(chemicalCards, [ofProduct('2 Litres of Oil')]);
  const amount = field(fixture, 'Amount')!;
  amount.value = '300';
  amount.dispatchEvent(new Event('input'));
  button(fixture, 'ml').click();
  await fixture.whenStable();
  expect([amount.value, lines()]).toEqual(['300', ['300 ml Oil']]);
});

it('asks for an amount in the unit in which it is stored, until its product is chosen again', async () => {
  const spray = await open(chemicalCards, [ofProduct('250 ml of Salt')]);
  expect(button(spray.fixture, 'ml')).toBeDefined();
  await spray.choose('Salt');
  expect(spray.lines()).toEqual(['null kg Salt']);

  TestBed.resetTestingModule();
  const { fixture, choose, lines } = await open(feedCards(false), [ofProduct('450 kgDM of Hay')]);
  expect(field(fixture, 'Total Amount (kgDM)')!.value).toBe('450');
  await choose('Hay');
  expect(lines()).toEqual(['null Bales Hay']);
  await type(fixture, 'Total Amount (Bales)', '3');
  await choose('Hay');
  expect(lines()).toEqual(['3 Bales Hay']);
});
