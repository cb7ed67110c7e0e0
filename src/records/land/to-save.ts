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
 * What has to be saved before a record: it names these, and the server may not know them yet. Lines that were taken
 * back may name something, too.
 */

export function getPaddocksToSave(lines: readonly OfPaddock[], paddocks: readonly Paddock[]): Paddock[] {
  const named = lines.map(({ paddockExternalGUID }) => paddockExternalGUID);
  return unsent(named, paddocks);
}

/** All that names a paddock in a record, if not the record itself. */
export function paddockLinesOf(record: LandRecord): readonly OfPaddock[] {
  const { paddock, paddocks } = record;
  const lines = [record, ...(paddocks ?? (paddock ? [paddock] : []))];
  return lines.filter(({ paddockExternalGUID }) => paddockExternalGUID);
}

/** The products that `record` names, and what it adds to the farm's cabinet since it was as `before`. */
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
 * A product enters the farm's cabinet with the first record that uses it. What the record had used `before` an edit
 * doesn't come back, should it have been taken out since.
 */
export function getProductCabinetEntriesToSave(
  farmId: number,
  lines: readonly UsedProduct[],
  before: readonly UsedProduct[],
  cabinet: readonly ProductCabinetEntry[],
): ProductCabinetEntry[] {
  const known = usedProducts(before);
  const added = usedProducts(lines).filter((product) => !known.includes(product));
  const entries = added.map((product) => cabinetEntryOf(product, farmId, cabinet));
  // The server knows the others.
  return entries.filter((entry) => entry.updatedLocally || !cabinet.includes(entry));
}

/**
 * Also those that the server has. While the record waits to be sent, somebody else may take its products out of the
 * cabinet: then they come back with it.
 */
export function getUsedProductCabinetEntries(
  record: LandRecord,
  cabinet: readonly ProductCabinetEntry[],
): ProductCabinetEntry[] {
  const farmId = record.farm!.idFarmLogical!;
  return usedProducts(linesOf(record)).map((product) => cabinetEntryOf(product, farmId, cabinet));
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
