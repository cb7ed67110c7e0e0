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

/** A farm has made it up for itself. */
export function isCustomProduct({ type }: Product): boolean {
  return type !== 'Global';
}

/** New records can't name what was withdrawn, nor a product of the farm's own that it took out of its cabinet. */
export function isOffered(product: Product | undefined, cabinet: readonly ProductCabinetEntry[]): boolean {
  if (!product?.active) return false;
  return (
    !isCustomProduct(product) || cabinet.some((entry) => entry.product.externalGUID === product.externalGUID)
  );
}

export function compareProductNames(one: Product, other: Product): number {
  return compareByLetter(one.name, other.name);
}

/** What a farm keeps in its cabinet, in the order of the names; also what was withdrawn since. */
export function productsInCabinet<P extends Product>(
  products: readonly P[],
  cabinet: readonly ProductCabinetEntry[],
): P[] {
  const kept = cabinet.flatMap(({ product }) => getProduct(product.externalGUID, products) ?? []);
  return kept.filter(({ name }) => name).sort(compareProductNames);
}

/** Products as pickers show them: by manufacturer, then by category. */
export function getProductManufacturers<P extends Product>(
  products: readonly P[],
): ProductManufacturerGroup<P>[] {
  const place = ({ manufacturer, category, name }: P) => `${manufacturer ?? ''}:${category ?? ''}:${name}`;
  const sorted = [...products].sort((one, other) => compareByLetter(place(one), place(other)));
  const makers = inGroups(sorted, ({ manufacturer }) => manufacturer ?? '');
  return [...makers].map(([name, made]) => {
    const categories = inGroups(made, ({ category }) => category ?? '');
    return { name, categories: [...categories].map(([name, products]) => ({ name, products })) };
  });
}

/** Where most fertiliser comes from. What names no manufacturer stands above them, since it has no heading. */
const usualManufacturers = ['', 'Ballance', 'Ravensdown'];

/** Effluent and other products that nobody sells stand apart from these. */
export function getFertiliserManufacturers(
  products: readonly FertiliserProduct[],
): ProductManufacturerGroup<FertiliserProduct>[] {
  const isUnusual = ({ name }: { name: string }) => Number(!usualManufacturers.includes(name));
  return getProductManufacturers(products.filter(({ subType }) => subType === 'Commercial')).sort(
    (one, other) => isUnusual(one) - isUnusual(other) || compareByLetter(one.name, other.name),
  );
}
