import { type PickerGroup } from '@/components/picker-page/picker-group';
import { isFound } from '@/components/searched-text/searched-text';
import { type ScreenName } from '@/core/analytics/analytics-names';
import {
  isCustomProduct,
  type ProductCategoryGroup,
  type ProductManufacturerGroup,
  productsInCabinet,
} from '@/records/land/catalogue';
import { type Product, type ProductCabinetEntry } from '@/records/products';

/** Texts and products of one family's picker. */
export interface ProductPicker<P extends Product> {
  readonly title: string;
  readonly screenName?: ScreenName;
  /** How many letters it takes to search. Default 1. */
  readonly searchesFrom?: number;
  readonly notFound: string;
  readonly cabinet: {
    readonly heading: string;
    /** Without it, an empty cabinet has no heading either. */
    readonly ifEmpty?: string;
    readonly detail?: (product: P) => string;
  };
  readonly catalogue: {
    readonly heading: string;
    readonly manufacturers: (products: readonly P[]) => ProductManufacturerGroup<P>[];
    /** Products that share an entry: a question tells them apart. Default: each has its own. */
    readonly together?: (products: readonly P[]) => (readonly P[])[];
    /** Shown when the cabinet has all products of a manufacturer, or all of a category. */
    readonly taken: readonly [all: string | undefined, ofCategory: string];
    /** Shown at the end of a category. */
    readonly hint?: (category: ProductCategoryGroup<P>) => string | undefined;
  };
  /** Products without a manufacturer, such as effluent. */
  readonly others?: (products: readonly P[]) => (ProductCategoryGroup<P> & GroupTexts)[];
}

interface GroupTexts {
  /** Shown when the cabinet has all products of the group. */
  readonly taken?: string;
  /** Shown at its end. */
  readonly hint?: string;
}

export interface LoadedProducts<P extends Product> {
  readonly products: readonly P[];
  readonly cabinet: readonly ProductCabinetEntry[];
}

type Groups<P> = PickerGroup<readonly P[]>[];

interface Search<P extends Product> {
  readonly picker: ProductPicker<P>;
  /** What the farm has in its cabinet. */
  readonly own: readonly P[];
  readonly chosen: string | null | undefined;
  /** `''` finds all. */
  readonly typed: string;
}

/** The farm's own products, and below them the co-operative's. Returns the groups for what was typed into the search. */
export function productSearch<P extends Product>(
  picker: ProductPicker<P>,
  { products, cabinet }: LoadedProducts<P>,
  chosen: string | null | undefined,
): (typed: string) => Groups<P> {
  const own = productsInCabinet(products, cabinet);
  const listed = products.filter((product) => product.name && !isCustomProduct(product));
  const manufacturers = picker.catalogue.manufacturers(listed.filter(({ active }) => active));
  return (typed) => {
    const search = { picker, own, chosen, typed: typed.length < (picker.searchesFrom ?? 1) ? '' : typed };
    const available = manufacturers.flatMap((one) => manufacturerGroup(one, search));
    const others = picker.others?.(listed).flatMap((one) => categoryGroup(one, search)) ?? [];
    return [
      ...cabinetGroup(search),
      ...(available.length ? [{ heading: picker.catalogue.heading, groups: available }] : []),
      ...(others.length ? [{ groups: others }] : []),
    ];
  };
}

function cabinetGroup<P extends Product>(search: Search<P>): Groups<P> {
  const { own, typed } = search;
  const { heading, ifEmpty, detail } = search.picker.cabinet;
  const options = own
    .filter(({ name }) => isFound(name, typed))
    .map((product) => optionOf([product], search, detail?.(product)));
  const text = own.length ? undefined : ifEmpty;
  return options.length || (text && !typed) ? [{ heading, text, options }] : [];
}

function manufacturerGroup<P extends Product>(
  { name, categories }: ProductManufacturerGroup<P>,
  search: Search<P>,
): Groups<P> {
  const { taken, hint } = search.picker.catalogue;
  const [allTaken, categoryTaken] = taken;
  // A single category is shown without its heading.
  const isOnly = categories.length === 1 && !search.typed;
  const groups = categories.flatMap((category) => {
    // Only below a heading: otherwise it isn't clear what the text refers to.
    const isHeaded = isOnly ? name && !allTaken : category.name;
    const texts = { taken: isHeaded ? categoryTaken : undefined, hint: hint?.(category) };
    return categoryGroup({ ...category, ...texts }, search, isOnly || offersChosen(category, search));
  });
  if (!groups.length) return [];
  const isAllTaken = categories.every(({ products }) => isTaken(products, search));
  return [
    {
      heading: name,
      isOpen: !!search.typed || categories.some((category) => offersChosen(category, search)),
      text: name && isAllTaken ? allTaken : undefined,
      groups: isOnly ? [{ ...groups[0], heading: undefined }] : groups,
    },
  ];
}

function categoryGroup<P extends Product>(
  { name, products, taken, hint }: ProductCategoryGroup<P> & GroupTexts,
  search: Search<P>,
  isOpen = false,
): Groups<P> {
  const entries = search.picker.catalogue.together?.(products) ?? products.map((product) => [product]);
  const options = entries
    .filter((entry) => isFound(entry[0].name, search.typed) && !isTaken(entry, search))
    .map((entry) => optionOf(entry, search));
  if (search.typed && !options.length) return [];
  const text = isTaken(products, search) ? taken : undefined;
  const groups = hint ? [{ text: hint }] : [];
  return [{ heading: name, isOpen: isOpen || !!search.typed, text, options, groups }];
}

function optionOf<P extends Product>(products: readonly P[], { chosen }: Search<P>, detail?: string) {
  const isChosen = products.some(({ externalGUID }) => externalGUID === chosen);
  return { name: products[0].name, detail, picked: products, isChosen };
}

function isTaken<P extends Product>(products: readonly P[], { own }: Search<P>): boolean {
  return products.every((product) => own.includes(product));
}

function offersChosen<P extends Product>({ products }: ProductCategoryGroup<P>, { own, chosen }: Search<P>) {
  return products.some((product) => product.externalGUID === chosen && !own.includes(product));
}
