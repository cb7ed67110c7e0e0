import { hasOption, type OptionList } from '@/components/option-list/option-list';
import { type FormDefinition } from '@/components/record-form/form-definition';
import { type FormCounts } from '@/components/record-form/form-counts';
import { type Naming } from '@/components/record-form/naming';
import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { type WayTo } from '@/navigation/way-to';
import { isCustomProduct, isOffered } from '@/records/land/catalogue';
import { type Product, type ProductCabinetEntry } from '@/records/products';

import { type ProductFamily } from './product-family';

/** The form for a farm's own products. */
export interface ProductForm<P extends Product> {
  readonly titles: readonly [add: string, edit: string];
  /** Without a product, the form for a new one. */
  readonly opens: (product?: P) => WayTo;
  readonly nameLabel: string;
  readonly choices: readonly ProductChoice<P>[];
  readonly percentages?: readonly (readonly [field: keyof P, label: string])[];
  readonly create: (farmId: number) => P;
  readonly defaults: Partial<P>;
  /** Values that follow from other ones. */
  readonly derive?: (answers: Partial<P>) => Partial<P>;
  readonly complete?: (product: P) => void;
  readonly naming: Pick<Naming<P>, 'within' | 'renaming'>;
  readonly counts: FormCounts;
  /** Analytics events after a save. */
  readonly savedCounts?: readonly [added: AnalyticsEvent, changed: AnalyticsEvent];
}

interface ProductChoice<P> {
  readonly field: keyof P;
  readonly list: OptionList;
  readonly isAsked?: (answers: Partial<P>) => boolean;
}

export function productForm({ products, cabinet, page, form }: ProductFamily): FormDefinition<Product> {
  const { choices, percentages = [], create, defaults, derive, complete, naming } = form;
  return {
    of: { listName: products, detailPage: page.of },
    create,
    fieldNames: ['name', ...choices.map(({ field }) => field), ...percentages.map(([field]) => field)],
    defaults: () => defaults,
    derive,
    naming: {
      ...naming,
      among: products,
      taken: (name) => `There is already a product called "${name}". Please enter a new name.`,
      restorable: {
        among: [products, cabinet],
        find: (known: readonly Product[], entries: readonly ProductCabinetEntry[]) =>
          known.filter((one) => one.active && isCustomProduct(one) && !isOffered(one, entries)),
        question: (name) => ({
          modalMessage: `"${name}" has been taken out of your products. Do you wish to bring it back as it was?`,
          confirmText: 'Bring It Back',
          cancelText: 'No, I will enter another name',
        }),
      },
    },
    tidy: complete,
    leadsTo: () => undefined,
  };
}

export function choicesFor({ choices }: ProductForm<Product>, answers: Partial<Product>) {
  return choices.filter(({ isAsked }) => isAsked?.(answers) ?? true);
}

export function isProductComplete(form: ProductForm<Product>, answers: Partial<Product>): boolean {
  const isAnswered = ({ field, list }: ProductChoice<Product>) =>
    !list.required || hasOption(list, answers[field]);
  return !!answers.name?.trim() && choicesFor(form, answers).every(isAnswered);
}
