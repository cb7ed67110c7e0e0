/*
 * Runs the real descriptions of all three product families through the cabinet's sections and
 * compares the result as plain lines of text. The helper builds products and entries from a short
 * table, and each test then covers what is particular to its family: subtype, origin or unit.
 */
import { type Product, ProductCabinetEntry } from '@/records/products';
import { product } from '@/testing/land';

import { agrichemicalProducts } from './agrichemical-products';
import { feedProducts } from './feed-products';
import { fertiliserProducts } from './fertiliser-products';
import { cabinetSections, removalFrom } from './product-cabinet';
import { type ProductFamily } from './product-family';

function list<P extends Product>(family: ProductFamily<P>, kept: Record<string, Partial<P>>): string[] {
  const products = Object.entries(kept).map(([name, its]) => product<P>(name, its));
  // The entry 'Gone' has no product. No expected list names it, so each test also proves that such
  // an entry is left out.
  const entries = ['Gone', ...Object.keys(kept)].map((name) => new ProductCabinetEntry(100, name));
  const remove = removalFrom(family as unknown as ProductFamily);
  return cabinetSections(family.list, remove, entries, products).flatMap((section) => [
    String(section.heading),
    ...(section.records.length || !section.orElse ? [] : [section.orElse]),
    ...section.records.map((entry) => {
      const { name, detail, isAll } = section.row(entry);
      // The '>' marks a row that can be opened. Rows that already show all there is go without,
      // and blank parts are dropped along with their separator.
      return [name, detail, isAll ? '' : '>'].filter(Boolean).join(' | ');
    }),
  ]);
}

it('lists fertiliser by what it is, and shows all of effluent at once', () => {
  const lines = list(fertiliserProducts, {
    'Mix 9': { subType: 'Other', type: undefined },
    'Mix 10': { subType: 'Other', active: false },
    Pond: { subType: 'Effluent' },
    Urea: { subType: 'Commercial', manufacturer: 'Alpha', category: 'Nitrogen' },
  });
  // 'Mix 10' comes before 'Mix 9' because names are sorted as text, and it is listed although it
  // is inactive.
  expect(lines).toEqual([
    ...['COMMERCIAL PRODUCTS', 'Urea | Alpha - Nitrogen | >'],
    ...['EFFLUENT', 'Pond', 'OTHER PRODUCTS', 'Mix 10 | >', 'Mix 9 | >'],
  ]);
});

it('lists feed by where it is from, and opens only what the farm has made up', () => {
  const grown = { origin: 'Kestrow', category: 'Grazed' };
  const lines = list(feedProducts, {
    Kale: grown,
    Oats: { ...grown, type: 'Custom' },
    Barley: { origin: 'NZ Origin' },
    Meal: { origin: null, manufacturer: 'Mill' },
  });
  // Meal has no origin, so it counts as brought in and shows its manufacturer instead. Oats were
  // grown here too, but being custom outweighs origin.
  expect(lines).toEqual([
    ...['BROUGHT ONTO FARM', 'Barley | NZ Origin', 'Meal | Mill'],
    ...['GROWN ON FARM', 'Kale | Grazed', 'CUSTOM FEED', 'Oats | Grazed | >'],
  ]);
});

it('says how chemicals get there', () => {
  const own = { type: 'Custom' };
  // Brew has no unit, so no type follows its name, while 'kg' makes Salt a solid.
  expect(list(agrichemicalProducts, { Salt: { ...own, unit: 'kg' }, Brew: own })).toEqual([
    ...['COMMERCIAL CHEMICALS', "Chemicals will be visible here after you've used them in a recording."],
    ...['CUSTOM CHEMICALS', 'Brew | >', 'Salt | Solid | >'],
  ]);
});
