import { type SelectButton } from '@/components/select-button-list/select-button';
import { type ProductLine } from '@/records/land/lines';
import { type Product } from '@/records/products';

/** Texts and limits of a form's list of feeds or chemicals. */
export interface ProductCards<P extends Product> {
  readonly picker: 'AgrichemicalSelectProductPage' | 'FeedSelectProductPage';
  readonly label: string;
  readonly removeLabel: string;
  readonly atMost: number;
  readonly name: (product: P) => string;
  readonly amountLabel: (line: ProductLine) => string;
  readonly decimals: number;
  /** The units to choose from for a product with this unit. */
  readonly units?: (of: { readonly unit: string | null }) => readonly SelectButton[];
}
