import { type FactLine } from '@/components/facts/facts.component';
import { markup, type Message } from '@/core/texts/markup';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { getTotalArea, getTotalCoverage, paddocksToMeasure } from '@/records/land/paddocks';
import { getProductRateAmountUnit } from '@/features/land/product-texts';
import {
  formatDecimal,
  getEstimatedAmount,
  getEstimatedNitrogenPerHectare,
  getEstimatedRate,
  isRecordingMethodAmount,
  type SpreadAmount,
} from '@/features/land/spread';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';

/** In percent of the product's weight. */
export function nutrientsOf(product: FertiliserProduct): FactLine {
  return {
    N: percent(product.nitrogenPercent),
    P: percent(product.phosphorusPercent),
    K: percent(product.potassiumPercent),
    S: percent(product.sulphurPercent),
    Ca: percent(product.calciumPercent),
    Mg: percent(product.magnesiumPercent),
  };
}

/** 0% is shown in a paler colour. */
function percent(value: number | null | undefined): Message {
  return value ? String(value) : markup`<small>${value ?? ''}</small>`;
}

export type Spread = SpreadAmount & Pick<FertiliserApplication, 'paddocks'>;

export function totalsOf({ paddocks: lines }: Spread, paddocks: readonly Paddock[]): FactLine {
  return {
    'Total Area (ha)': formatDecimal(getTotalArea(lines, paddocks)),
    'Total Coverage (ha)': formatDecimal(getTotalCoverage(lines, paddocks)),
  };
}

/** Amounts that follow from the rate or amount and the size of the paddocks; empty if the size isn't known. */
export function estimatesOf(
  spread: Spread,
  product: FertiliserProduct,
  paddocks: readonly Paddock[],
): FactLine {
  const area = getTotalCoverage(spread.paddocks, paddocks);
  const unit = /^(kg|t)/.test(getProductRateAmountUnit(spread, product)) ? 'kg' : 'L';
  return {
    ...(isRecordingMethodAmount(spread)
      ? { [`Est. Rate* (${unit}/ha)`]: formatDecimal(getEstimatedRate(area, spread)) }
      : { [`Est. Amount* (${unit})`]: formatDecimal(getEstimatedAmount(area, spread), 0) }),
    [`Est. ${unit} N/ha*`]: formatDecimal(getEstimatedNitrogenPerHectare(area, spread, product)),
  };
}

/** What the estimates come from, or what to enter for them; `''` if nothing can be done. */
export function estimatesNote(spread: Spread, paddocks: readonly Paddock[]): string {
  if (getTotalCoverage(spread.paddocks, paddocks))
    return 'Calculated from rate/amount and total paddock coverage.';
  if (paddocksToMeasure(spread.paddocks, paddocks))
    return 'Put a size against all the paddocks in the Paddocks screen to have these figures calculated for you.';
  return isRecordingMethodAmount(spread)
    ? ''
    : 'Enter the amount in place of the rate to have this application counted in your reports.';
}
