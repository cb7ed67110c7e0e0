import type { ProductLine } from '../../src/records/land/lines.ts';
import type { ProductCabinetEntry } from '../../src/records/products.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { landRecord } from './land.ts';
import type { SubjectSample } from './sample.ts';

interface SampleProduct {
  externalGUID: string;
  name: string;
  /** None for what everyone can buy. */
  farm?: { idFarmLogical: number };
}

/** The co-operative lists them no more, but earlier records name them. */
const withdrawn = ['Stonemere N27', 'Pond Solids', 'Winter Nuts', 'Oldweed 24'];

/** A product of the co-operative's catalogue. */
export function listedProduct(name: string, variant = '') {
  const externalGUID = guidOf(`product ${name} ${variant}`);
  return { externalGUID, active: !withdrawn.includes(name), type: 'Global', name };
}

type Shelf = readonly [manufacturer: string, category: string, unit: string, ...names: string[]];

export function listedProducts(shelves: readonly Shelf[]) {
  return shelves.flatMap(([manufacturer, category, unit, ...names]) =>
    names.map((name) => ({ ...listedProduct(name), manufacturer, category, unit })),
  );
}

interface Range {
  makers: readonly string[];
  /** By category. */
  names: Readonly<Record<string, readonly string[]>>;
  variants: readonly string[];
}

/** As many products as are really on sale: each name in each variant, shared out among the makers. */
export function wholeRange({ makers, names, variants }: Range) {
  return Object.entries(names).flatMap(([category, names]) =>
    names.flatMap((name, row) =>
      variants.map((variant, place) => ({
        ...listedProduct(`${name} ${variant}`),
        manufacturer: makers[(row + place) % makers.length],
        category,
        variant,
      })),
    ),
  );
}

/** A product that a farm has made up. */
export function ownProduct(farm: number, name: string) {
  return {
    externalGUID: guidOf(`product ${name} of ${farm}`),
    active: true,
    farm: { idFarmLogical: farm },
    type: 'Custom',
    name,
  };
}

/** The identity of what people on the farm know by this name. */
export function productNamed(products: readonly SampleProduct[], farm: number, name: string): string {
  const found = products.find((one) => one.name === name && (one.farm?.idFarmLogical ?? farm) === farm);
  if (!found) throw new Error(`Farm ${farm} has no product ${name}`);
  return found.externalGUID;
}

/** The products of a record: "3 Bales of Hay" */
export function productLines(
  products: readonly SampleProduct[],
  farm: number,
  record: string,
  amounts: readonly string[],
) {
  return amounts.map((text) => {
    const [, amount, unit, name] = /^([\d.]+) (.+?) of (.+)$/.exec(text)!;
    return {
      externalGUID: guidOf(`${record} with ${text}`),
      active: true,
      productExternalGUID: productNamed(products, farm, name),
      amount: Number(amount),
      unit,
    } satisfies ProductLine;
  });
}

/** What a family of products brings to its three channels: the catalogue, what farms have made up, and their cabinets. */
export function productFamily(
  calendar: Calendar,
  [catalogue, own, cabinet]: readonly [catalogue: string, own: string, cabinet: string],
  products: readonly SampleProduct[],
  cabinets: Readonly<Record<number, readonly string[]>>,
): Required<Pick<SubjectSample, 'lists' | 'records'>> {
  const farmsOwn = products.filter(({ farm }) => farm);
  const entries = Object.entries(cabinets).flatMap(([id, names]) => {
    const farm = Number(id);
    return names.map((name, index) => {
      const product = productNamed(products, farm, name);
      return {
        ...landRecord(calendar, farm, name, -30 - index),
        externalGUID: `${farm}:${product}`,
        farm: { idFarmLogical: farm },
        product: { externalGUID: product },
      } satisfies ProductCabinetEntry;
    });
  });
  return {
    lists: { [catalogue]: products.filter(({ farm }) => !farm) },
    records: {
      [own]: farmsOwn.map((one) => ({
        ...landRecord(calendar, one.farm!.idFarmLogical, one.name, -300),
        ...one,
      })),
      [cabinet]: entries,
    },
  };
}
