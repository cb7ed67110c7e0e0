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

/** What a family's picker says and offers. */
export interface ProductPicker<P extends Product> {
  readonly title: string;
  readonly screenName?: ScreenName;
  /** How many letters it takes to search; one, unless told otherwise. */
  readonly searchesFrom?: number;
  readonly notFound: string;
  readonly cabinet: {
    readonly heading: string;
    /** Without it, an empty cabinet isn't mentioned. */
    readonly ifEmpty?: string;
    readonly detail?: (product: P) => string;
  };
  readonly catalogue: {
    readonly heading: string;
    readonly manufacturers: (products: readonly P[]) => ProductManufacturerGroup<P>[];
    /** Products that share an entry, since a question tells them apart. */
    readonly together?: (products: readonly P[]) => (readonly P[])[];
    /** Said where the cabinet has all that a manufacturer makes, or all of a category. */
    readonly taken: readonly [all: string | undefined, ofCategory: string];
    /** Ends a category. */
    readonly hint?: (category: ProductCategoryGroup<P>) => string | undefined;
  };
  /** What no manufacturer sells. */
  readonly others?: (products: readonly P[]) => (ProductCategoryGroup<P> & GroupTexts)[];
}

interface GroupTexts {
  /** Said where the cabinet has all of it. */
  readonly taken?: string;
  /** Ends it. */
  readonly hint?: string;
}

export interface LoadedProducts<P extends Product> {
  readonly products: readonly P[];
  readonly cabinet: readonly ProductCabinetEntry[];
}

type Groups<P> = PickerGroup<readonly P[]>[];

/** The farm's own products, and below them the co-operative's. Gives the groups for what was typed into the search. */
export function productSearch<P extends Product>(
  { cabinet, catalogue, others, searchesFrom = 1 }: ProductPicker<P>,
  lists: LoadedProducts<P>,
  chosen: string | null | undefined,
): (typed: string) => Groups<P> {
  const own = productsInCabinet(lists.products, lists.cabinet);
  const inCabinet = new Set(own);
  const isTaken = (product: P) => inCabinet.has(product);
  const isChosen = ({ externalGUID }: P) => externalGUID === chosen;
  const holdsChosen = ({ products }: ProductCategoryGroup<P>) =>
    products.some((product) => isChosen(product) && !isTaken(product));

  const listed = lists.products.filter((product) => product.name && !isCustomProduct(product));
  const manufacturers = catalogue.manufacturers(listed.filter(({ active }) => active));
  const together = catalogue.together ?? ((products) => products.map((product) => [product]));

  return (typed) => {
    const searched = typed.length < searchesFrom ? '' : typed;
    const entry = (products: readonly P[], detail?: string) => ({
      name: products[0].name,
      detail,
      picked: products,
      isChosen: products.some(isChosen),
    });
    const group = (
      { name, products }: ProductCategoryGroup<P>,
      { taken, hint }: GroupTexts,
      isOpen = false,
    ): Groups<P> => {
      const options = together(products)
        .filter((some) => isFound(some[0].name, searched) && !some.every(isTaken))
        .map((some) => entry(some));
      if (searched && !options.length) return [];
      return [
        {
          heading: name,
          isOpen: isOpen || !!searched,
          text: products.every(isTaken) ? taken : undefined,
          options,
          groups: hint ? [{ text: hint }] : [],
        },
      ];
    };

    const ownOptions = own
      .filter(({ name }) => isFound(name, searched))
      .map((product) => entry([product], cabinet.detail?.(product)));
    const makers = manufacturers.flatMap(({ name, categories }): Groups<P> => {
      const [allTaken, ofCategory] = catalogue.taken;
      const isOnly = categories.length === 1 && !searched;
      // Nobody knows of what it is said without a heading.
      const saysTaken = (category: ProductCategoryGroup<P>) => (isOnly ? name && !allTaken : category.name);
      const groups = categories.flatMap((category) =>
        group(
          category,
          { taken: saysTaken(category) ? ofCategory : undefined, hint: catalogue.hint?.(category) },
          isOnly || holdsChosen(category),
        ),
      );
      if (!groups.length) return [];
      return [
        {
          heading: name,
          isOpen: !!searched || categories.some(holdsChosen),
          text: name && categories.every(({ products }) => products.every(isTaken)) ? allTaken : undefined,
          groups: isOnly ? [{ ...groups[0], heading: undefined }] : groups,
        },
      ];
    });
    const otherGroups = others?.(listed).flatMap((one) => group(one, one)) ?? [];

    const showsCabinet = ownOptions.length || (!own.length && !searched && cabinet.ifEmpty);
    return [
      ...(showsCabinet
        ? [{ heading: cabinet.heading, text: own.length ? undefined : cabinet.ifEmpty, options: ownOptions }]
        : []),
      ...(makers.length ? [{ heading: catalogue.heading, groups: makers }] : []),
      ...(otherGroups.length ? [{ groups: otherGroups }] : []),
    ];
  };
}
