import { getProduct, isOffered } from '@/records/land/catalogue';
import { type LandChoice, type LandRecord } from '@/records/land/land-record';
import { PaddockInApplication, PaddockInFeedApplication, ProductLine } from '@/records/land/lines';
import { getPaddock } from '@/records/land/paddocks';

interface LandRecordClass<T extends LandRecord> {
  new (farmId?: number | null): T;
  /** Fields to copy, besides paddocks and products. */
  readonly repeats: readonly (keyof T)[];
}

/**
 * Starts a new record like an earlier one, without its date and notes. Removed paddocks are left out; a product that is
 * no longer offered becomes an empty line, so that the user chooses another: `repeated(FeedApplication, feed, {
 * paddocks, products, cabinet })`
 */
export function repeated<T extends LandRecord>(
  recordClass: LandRecordClass<T>,
  earlier: T,
  { paddocks, products, cabinet }: LandChoice,
): T {
  const hasPaddock = (line: PaddockInApplication | PaddockInFeedApplication) =>
    line.active && !!getPaddock(line, paddocks)?.active;
  const hasProduct = (externalGUID?: string | null) => isOffered(getProduct(externalGUID, products), cabinet);

  const record = new recordClass(earlier.farm?.idFarmLogical);
  for (const field of recordClass.repeats) record[field] = structuredClone(earlier[field]);
  const covered = earlier.paddocks?.filter(({ active }) => active) ?? [];
  const left = covered.filter(hasPaddock);
  // What was spread on several paddocks would be too much for some of them. A rate isn't.
  const askedAgain = covered.length > 1 && left.length < covered.length && { amount: null };
  if (askedAgain && earlier.amountApplied) record.amountApplied = null;
  if (earlier.paddocks) record.paddocks = left.map((line) => new PaddockInApplication(line));
  if (earlier.paddock && hasPaddock(earlier.paddock)) {
    record.paddock = new PaddockInFeedApplication(earlier.paddock);
  }
  if (earlier.products) {
    record.products = earlier.products
      .filter(({ active }) => active)
      .map((line) => new ProductLine(hasProduct(line.productExternalGUID) ? { ...line, ...askedAgain } : {}));
  }
  if (hasProduct(earlier.product?.externalGUID)) {
    record.product = { externalGUID: earlier.product!.externalGUID };
  }
  return record;
}
