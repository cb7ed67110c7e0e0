import { type SelectButton } from '@/components/select-button-list/select-button';
import { type ProductLine } from '@/records/land/lines';
import { type Product } from '@/records/products';

/** What a form says and asks where it lists the feeds or chemicals of a record. */
export interface ProductCards<P extends Product> {
  readonly picker: 'AgrichemicalSelectProductPage' | 'FeedSelectProductPage';
  readonly label: string;
  readonly removeLabel: string;
  /** As many as a record may have. */
  readonly atMost: number;
  readonly name: (product: P) => string;
  readonly amountLabel: (line: ProductLine) => string;
  readonly decimals: number;
  /** Where an amount may be told in one unit or another: those that go with this one. */
  readonly units?: (of: { readonly unit: string | null }) => readonly SelectButton[];
}
