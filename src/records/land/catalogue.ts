import { inGroups } from '@/core/lists/in-groups';
import { compareByLetter } from '@/core/lists/natural-order';

import { type FertiliserProduct, type Product, type ProductCabinetEntry } from '../products';
import { findNamed } from './find-named';

export interface ProductManufacturerGroup<P extends Product> {
  name: string;
  categories: ProductCategoryGroup<P>[];
}

export interface ProductCategoryGroup<P extends Product> {
  name: string;
  products: P[];
}

export function getProduct<P extends Product>(
  externalGUID: string | null | undefined,
  products: readonly P[],
): P | undefined {
  return findNamed(externalGUID, products);
}

/** A product that a farm has added itself. */
export function isCustomProduct({ type }: Product): boolean {
  return type !== 'Global';
}

/** False for withdrawn products, and for a farm's own that it took out of its cabinet: new records can't use them. */
export function isOffered(product: Product | undefined, cabinet: readonly ProductCabinetEntry[]): boolean {
  if (!product?.active) return false;
  return (
    !isCustomProduct(product) || cabinet.some((entry) => entry.product.externalGUID === product.externalGUID)
  );
}

export function compareProductNames(one: Product, other: Product): number {
  return compareByLetter(one.name, other.name);
}

/** The products in a farm's cabinet, by name, including withdrawn ones. */
export function productsInCabinet<P extends Product>(
  products: readonly P[],
  cabinet: readonly ProductCabinetEntry[],
): P[] {
  const kept = cabinet.flatMap(({ product }) => getProduct(product.externalGUID, products) ?? []);
  return kept.filter(({ name }) => name).sort(compareProductNames);
}

/** Products grouped by manufacturer, then by category, as pickers show them. */
export function getProductManufacturers<P extends Product>(
  products: readonly P[],
): ProductManufacturerGroup<P>[] {
  const sortKey = ({ manufacturer, category, name }: P) => `${manufacturer ?? ''}:${category ?? ''}:${name}`;
  const sorted = [...products].sort((one, other) => compareByLetter(sortKey(one), sortKey(other)));
  const makers = inGroups(sorted, ({ manufacturer }) => manufacturer ?? '');
  return [...makers].map(([name, made]) => {
    const categories = inGroups(made, ({ category }) => category ?? '');
    return { name, categories: [...categories].map(([name, products]) => ({ name, products })) };
  });
}

/** Listed first. `''`: without a manufacturer, products have no heading, so nothing may stand above them. */
const usualManufacturers = ['', 'Ballance', 'Ravensdown'];

/** Without effluent and other products that have no manufacturer: these are listed apart. */
export function getFertiliserManufacturers(
  products: readonly FertiliserProduct[],
): ProductManufacturerGroup<FertiliserProduct>[] {
  const isUnusual = ({ name }: { name: string }) => Number(!usualManufacturers.includes(name));
  return getProductManufacturers(products.filter(({ subType }) => subType === 'Commercial')).sort(
    (one, other) => isUnusual(one) - isUnusual(other) || compareByLetter(one.name, other.name),
  );
}
