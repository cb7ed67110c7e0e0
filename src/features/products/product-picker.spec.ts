import { type PickerGroup } from '@/components/picker-page/picker-group';
import {
  type AgrichemicalProduct,
  type FeedProduct,
  type FertiliserProduct,
  type Product,
  ProductCabinetEntry,
} from '@/records/products';
import { product } from '@/testing/land';

import { agrichemicalProducts } from './agrichemical-products';
import { feedProducts } from './feed-products';
import { fertiliserProducts } from './fertiliser-products';
import { type ProductFamily } from './product-family';
import { productSearch } from './product-picker';

/** What a farmer reads of the list; what is folded away is left out, and texts are cut short. */
function list<P extends Product>(
  { picker }: ProductFamily<P>,
  products: P[],
  cabinet: string[],
  { typed = '', chosen }: { typed?: string; chosen?: string } = {},
): string[] {
  const entries = cabinet.map((name) => new ProductCabinetEntry(100, name));
  const lines = ({
    heading,
    isOpen,
    text,
    options = [],
    groups = [],
  }: PickerGroup<readonly P[]>): string[] => [
    ...(heading ? [isOpen === false ? `${heading} …` : heading] : []),
    ...(heading && isOpen === false
      ? []
      : [
          ...(text ? [`(${text.slice(0, 6)})`] : []),
          ...options.map(
            ({ name, detail, picked, isChosen }) =>
              `${isChosen ? '>' : '-'} ${name}${detail ? `, ${detail}` : ''}${picked.length > 1 ? ` x${picked.length}` : ''}`,
          ),
          ...groups.flatMap(lines),
        ]),
  ];
  return productSearch(picker, { products, cabinet: entries }, chosen)(typed).flatMap(lines);
}

describe('The picker of chemicals', () => {
  const made = (
    manufacturer: string,
    category: string,
    name: string,
    but: Partial<AgrichemicalProduct> = {},
  ) => product<AgrichemicalProduct>(name, { manufacturer, category, ...but });
  const products = [
    made('Tolmay', 'Weeds', 'Spray (10)'),
    made('Tolmay', 'Weeds', 'Spray 9'),
    made('Tolmay', 'Insects', 'Flyaway'),
    made('Ardle', 'Weeds', 'Thistovane'),
    made('Ardle', 'Weeds', 'Old', { active: false }),
    made('Ardle', 'Weeds', 'Without a name', { name: undefined }),
    product<AgrichemicalProduct>('Salt', { type: 'Custom' }),
    product<AgrichemicalProduct>('Removed', { type: 'Custom' }),
  ];

  it.each([
    [
      'folds up what the farm hasn’t used',
      ['Salt', 'Spray 9', 'Old', 'Gone'],
      {},
      [
        ...['YOUR CHEMICALS', '- Old, Ardle', '- Salt', '- Spray 9, Tolmay'],
        ...['AVAILABLE CHEMICALS', 'Ardle …', 'Tolmay …'],
      ],
    ],
    [
      'has the chosen one in sight',
      [],
      { chosen: 'Flyaway' },
      ['AVAILABLE CHEMICALS', 'Ardle …', 'Tolmay', 'Insects', '> Flyaway', 'Weeds …'],
    ],
    [
      'has it in sight once',
      ['Flyaway'],
      { chosen: 'Flyaway' },
      ['YOUR CHEMICALS', '> Flyaway, Tolmay', 'AVAILABLE CHEMICALS', 'Ardle …', 'Tolmay …'],
    ],
    ['waits for a second letter', [], { typed: 's' }, ['AVAILABLE CHEMICALS', 'Ardle …', 'Tolmay …']],
    [
      'takes a search by the letter',
      [],
      { typed: 'Y (' },
      ['AVAILABLE CHEMICALS', 'Tolmay', 'Weeds', '- Spray (10)'],
    ],
    [
      'finds what the farm has',
      ['Spray 9', 'Spray (10)'],
      { typed: 'SPRAY' },
      ['YOUR CHEMICALS', '- Spray (10), Tolmay', '- Spray 9, Tolmay'],
    ],
    ['finds nothing', ['Salt'], { typed: 'removed' }, []],
  ])('%s', (_, cabinet, search, lines) => {
    expect(list(agrichemicalProducts, products, cabinet, search)).toEqual(lines);
  });
});

describe('Products that name no maker or no category', () => {
  const products = [
    { ...product<AgrichemicalProduct>('Oil'), manufacturer: null, category: null },
    { ...product<AgrichemicalProduct>('Dye'), category: 'Marking' },
    { ...product<AgrichemicalProduct>('Soap'), manufacturer: 'Tolmay' },
    { ...product<AgrichemicalProduct>('Spray'), manufacturer: 'Tolmay', category: 'Weeds' },
  ];

  it.each<[string[], string | undefined, string[]]>([
    [[], undefined, ['- Oil', 'Marking …', 'Tolmay …']],
    [[], 'Spray', ['- Oil', 'Marking …', 'Tolmay', '- Soap', 'Weeds', '> Spray']],
    [['Oil', 'Soap'], 'Spray', ['Marking …', 'Tolmay', 'Weeds', '> Spray']],
  ])('are in sight until the farm has them: it has %j', (cabinet, chosen, lines) => {
    const all = list(agrichemicalProducts, products, cabinet, { chosen });
    expect(all.slice(all.indexOf('AVAILABLE CHEMICALS') + 1)).toEqual(lines);
  });
});

describe('The picker of feeds', () => {
  const feed = (name: string, category: string, but: Partial<FeedProduct>) =>
    product<FeedProduct>(name, { category, unit: 'kg', ...but });
  const port = ['NZ Origin', 'Non-NZ Origin', 'Origin Unknown'].map((origin) => ({
    ...feed('Barley', 'Grains', { manufacturer: 'Port', origin }),
    externalGUID: `Barley, ${origin}`,
  }));
  const grown = { manufacturer: 'Grown on Farm', origin: 'Kestrow' };
  const products = [
    ...port,
    feed('Hay', 'Harvested and Stored', grown),
    feed('Kale', 'Grazed', grown),
    ...['one', 'other'].map((externalGUID) => ({
      ...feed('Meal', 'Blends', { manufacturer: 'Mill' }),
      externalGUID,
    })),
  ];

  it('has one entry for the three origins of a feed, also when the farm uses one of them', () => {
    expect(list(feedProducts, products, [port[0].externalGUID], { typed: 'bar' })).toEqual([
      ...['YOUR FEED PRODUCTS', '- Barley, NZ Origin'],
      ...['AVAILABLE FEEDS', 'Port', 'Grains', '- Barley x3'],
    ]);
    const cabinet = port.map(({ externalGUID }) => externalGUID);
    expect(list(feedProducts, products, cabinet, { typed: 'bar' })).toHaveLength(4);
  });

  it('marks it whichever origin was chosen, and leaves out feeds that can’t be told apart', () => {
    expect(list(feedProducts, products, ['Hay', 'Kale'], { chosen: port[1].externalGUID })).toEqual([
      ...['YOUR FEED PRODUCTS', '- Hay, Harvested and Stored', '- Kale, Grazed'],
      ...['AVAILABLE FEEDS', 'Grown on Farm …', 'Mill …', 'Port', '> Barley x3'],
    ]);
    expect(list(feedProducts, products, ['Hay'], { typed: 'meal' })).toEqual([]);
  });

  it('says how to get a feed that isn’t there, and why a category is empty', () => {
    expect(list(feedProducts, products, ['Kale'], { chosen: 'Hay' }).slice(3)).toEqual([
      ...['Grown on Farm', 'Grazed …', 'Harvested and Stored', '> Hay', '(Is the)'],
      ...['Mill …', 'Port …'],
    ]);
    expect(list(feedProducts, [], [])).toEqual(['YOUR FEED PRODUCTS', '(You do)']);
  });
});

it('offers fertiliser of the usual makers first, and below all makers what nobody sells', () => {
  const spread = (name: string, subType: string, but: Partial<FertiliserProduct> = {}) =>
    product<FertiliserProduct>(name, { subType, ...but });
  const products = [
    spread('Urea', 'Commercial', { manufacturer: 'Alpha', category: 'Nitrogen' }),
    spread('Super', 'Commercial', { manufacturer: 'Ravensdown', category: 'Phosphate' }),
    spread('Pond', 'Effluent', { active: false }),
    spread('Lime', 'Other'),
  ];
  expect(list(fertiliserProducts, products, ['Lime', 'Super'])).toEqual([
    ...['YOUR FERTILISER PRODUCTS', '- Lime', '- Super'],
    ...['AVAILABLE PRODUCTS', 'Ravensdown …', 'Alpha …', 'Effluent …', 'Other …'],
  ]);
  expect(list(fertiliserProducts, products, [], { typed: 'o' })).toEqual(['Effluent', '- Pond']);
});
