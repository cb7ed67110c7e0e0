import { TestBed } from '@angular/core/testing';

import { type FeedProduct, type Product } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { nowIs } from '@/testing/treatments';

import { agrichemicalProducts } from './agrichemical-products';
import { feedProducts } from './feed-products';
import { fertiliserProducts } from './fertiliser-products';
import { entryOf, removalFrom } from './product-cabinet';
import { type ProductFamily } from './product-family';
import { isProductComplete, productForm } from './product-form';

const family = <P extends Product>(of: ProductFamily<P>) => of as unknown as ProductFamily;
const feeds = family(feedProducts);

describe('A product that a farm makes up', () => {
  let app: AnsweredApp;
  let farmService: FarmService;
  const enter = (of: ProductFamily, answers: Partial<Product>, given?: Product) => {
    const form = app.openForm(productForm(of), given);
    form.answer(answers);
    return () => form.save({ saveFirst: (product) => ({ [of.cabinet]: [entryOf(product)] }) });
  };

  beforeEach(async () => {
    app = await AnsweredApp.open(nowIs('5 Jun 16:30'), ['feedProductCabinetEntry:removed']);
    farmService = TestBed.inject(FarmService);
  });

  it('has what its kind has without being asked', async () => {
    app.server.offline = true;
    await enter(feeds, { name: ' Oats ' })();
    await enter(feeds, {
      name: 'Oats',
      category: 'Harvested and Stored',
      unit: 'Bales',
    } as Partial<FeedProduct>)();
    await enter(family(agrichemicalProducts), { name: 'Salt' })();
    await enter(family(fertiliserProducts), { name: 'Compost' })();

    const own = { active: true, farm: { idFarmLogical: 100 } };
    const feed = { ...own, name: 'Oats', type: 'Custom', origin: 'Kestrow' };
    expect(await farmService.load('feedProductsCustom')).toMatchObject([
      { ...feed, category: 'Grazed', subType: 'Feed Grazed', unit: 'Square Metres' },
      { ...feed, category: 'Harvested and Stored', subType: 'Feed Fed', unit: 'Bales' },
    ]);
    expect(await farmService.load('agrichemicalProductsCustom')).toMatchObject([
      { ...own, name: 'Salt', type: 'Custom', unit: 'Litres' },
    ]);
    const [compost] = await farmService.load('fertiliserProductsCustom');
    expect(compost).toMatchObject({ ...own, name: 'Compost', subType: 'Other', rateUnit: 'kg/ha' });
    expect(compost).not.toHaveProperty('type');
    expect(await farmService.load('productCabinetEntries')).toMatchObject([
      { product: { externalGUID: compost.externalGUID } },
    ]);
  });

  it('stays the same one when the server takes it, but not its place in the cabinet', async () => {
    let refuses = true;
    app.server.answer('/v2/Feed/Post', ({ payloads: [{ method }] }) => ({
      responseCode: '0',
      payload: [{ successful: !refuses || !method.name.includes('Cabinet'), result: {} }],
    }));
    const save = enter(feeds, { name: 'Oats' });
    await save();
    expect(app.news).toEqual(['alert']);
    refuses = false;
    await save();
    expect(app.asked).toEqual([]);
    expect(await farmService.load('feedProductsCustom')).toHaveLength(1);
    expect(await farmService.load('feedProductCabinetEntries')).toHaveLength(1);
    expect(app.went).toEqual(['back']);
  });

  it('asks anew for its unit when it is harvested after all', () => {
    const form = app.openForm(productForm(feeds));
    const isComplete = () => isProductComplete(feeds.form, form.answers());
    const harvested = { category: 'Harvested and Stored' } as Partial<FeedProduct>;
    form.answer({ name: 'Oats', ...harvested, unit: 'Bales' } as Partial<Product>);
    expect(isComplete()).toBe(true);
    form.answer({ category: 'Grazed' } as Partial<Product>);
    form.answer(harvested);
    expect(isComplete()).toBe(false);
  });

  it('keeps its name when it leaves the cabinet, and can come back as it was', async () => {
    app.server.offline = true;
    await enter(feeds, { name: 'Oats' })();
    const [oats] = await farmService.load('feedProductsCustom');
    app.yes();
    await app.run(removalFrom(feeds), entryOf(oats));
    expect(app.news).toEqual(['feedProductCabinetEntry:removed']);
    expect(await farmService.load('feedProductCabinetEntries')).toEqual([]);
    const save = enter(feeds, { name: 'oats' });
    app.no();
    await save();
    expect(app.asked.slice(1).map(({ params }) => params.modalTitle)).toEqual(['BRING BACK']);
    expect(await farmService.load('feedProductsCustom')).toHaveLength(1);
    app.yes();
    await save();
    const [{ externalGUID }] = await farmService.load('feedProductsCustom');
    const [{ product }] = await farmService.load('feedProductCabinetEntries');
    expect([externalGUID, product.externalGUID]).toEqual([oats.externalGUID, oats.externalGUID]);
  });
});

it.each<[string, ProductFamily, Partial<FeedProduct>, boolean]>([
  ['a crop that is grazed', feeds, { category: 'Grazed' }, true],
  [
    'one that is stored in who knows what',
    feeds,
    { category: 'Harvested and Stored', unit: 'Square Metres' },
    false,
  ],
  ['one in bales', feeds, { category: 'Harvested and Stored', unit: 'Bales' }, true],
  ['one without a name', feeds, { name: ' ', category: 'Grazed' }, false],
  ['a chemical in an unusual unit', family(agrichemicalProducts), { unit: 'sachets' }, true],
])('can save %s', (_, of, answers, canSave) => {
  expect(isProductComplete(of.form, { name: 'Oats', ...answers } as Partial<Product>)).toBe(canSave);
});
