import { type AnyRecord } from '../feed-object-base';
import { type Paddock } from '../paddock';
import { type Product, ProductCabinetEntry } from '../products';
import { findNamed } from './find-named';
import { type LandChoice, type LandRecord } from './land-record';
import { type ProductLine } from './lines';
import { type OfPaddock } from './paddocks';

type ProductChoice = Omit<LandChoice, 'paddocks'>;
type UsedProduct = Pick<ProductLine, 'active' | 'productExternalGUID'>;

/*
 * Paddocks, products and cabinet entries that the server has to have before the record that names them. Removed lines
 * count too.
 */

export function getPaddocksToSave(lines: readonly OfPaddock[], paddocks: readonly Paddock[]): Paddock[] {
  const named = lines.map(({ paddockExternalGUID }) => paddockExternalGUID);
  return unsent(named, paddocks);
}

/** All parts of a record that name a paddock, and the record itself if it does. */
export function paddockLinesOf(record: LandRecord): readonly OfPaddock[] {
  const { paddock, paddocks } = record;
  const lines = [record, ...(paddocks ?? (paddock ? [paddock] : []))];
  return lines.filter(({ paddockExternalGUID }) => paddockExternalGUID);
}

/**
 * The products that `record` names, and the cabinet entries that it needs and its earlier version, `before`, didn't.
 */
export function getAllProductsToSave(
  record: LandRecord,
  { products, cabinet }: ProductChoice,
  before?: LandRecord,
): ProductChoice {
  const used = linesOf(record);
  return {
    products: getProductsToSave(used, products),
    cabinet: getProductCabinetEntriesToSave(
      record.farm!.idFarmLogical!,
      used,
      before?.products ?? [],
      cabinet,
    ),
  };
}

export function getProductsToSave<P extends Product>(
  lines: readonly Pick<ProductLine, 'productExternalGUID'>[],
  products: readonly P[],
): P[] {
  const named = lines.map(({ productExternalGUID }) => productExternalGUID);
  return unsent(named, products);
}

function unsent<T extends AnyRecord>(named: readonly (string | null | undefined)[], list: readonly T[]): T[] {
  const found = [...new Set(named)].flatMap((externalGUID) => findNamed(externalGUID, list) ?? []);
  return found.filter(({ updatedLocally }) => updatedLocally);
}

/**
 * A product is added to the cabinet with the first record that uses it. Products that `before` already used aren't
 * added again: the farm may have taken them out since.
 */
export function getProductCabinetEntriesToSave(
  farmId: number,
  lines: readonly UsedProduct[],
  before: readonly UsedProduct[],
  cabinet: readonly ProductCabinetEntry[],
): ProductCabinetEntry[] {
  const usedBefore = usedProducts(before);
  const added = usedProducts(lines).filter((product) => !usedBefore.includes(product));
  const entries = added.map((product) => cabinetEntryOf(product, farmId, cabinet));
  // The server has the others.
  return entries.filter((entry) => entry.updatedLocally || !cabinet.includes(entry));
}

/**
 * The cabinet entries of the products that `record` names, also those that the server has: if another user takes them out
 * of the cabinet before the record is sent, they are added again. What was taken out on this phone stays out.
 */
export function getUsedProductCabinetEntries(
  record: LandRecord,
  cabinet: readonly ProductCabinetEntry[],
): ProductCabinetEntry[] {
  const used = usedProducts(linesOf(record));
  return cabinet.filter(({ product }) => used.includes(product.externalGUID));
}

function linesOf({ product, products = [] }: LandRecord): readonly UsedProduct[] {
  return product ? [{ active: true, productExternalGUID: product.externalGUID ?? null }] : products;
}

function usedProducts(lines: readonly UsedProduct[]): string[] {
  const used = lines.flatMap(({ active, productExternalGUID }) => (active && productExternalGUID) || []);
  return [...new Set(used)];
}

function cabinetEntryOf(
  productExternalGUID: string,
  farmId: number,
  cabinet: readonly ProductCabinetEntry[],
): ProductCabinetEntry {
  const entry = new ProductCabinetEntry(farmId, productExternalGUID);
  return cabinet.find(({ externalGUID }) => externalGUID === entry.externalGUID) ?? entry;
}
