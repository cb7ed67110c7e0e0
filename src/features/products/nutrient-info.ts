/*
 * Turns a fertiliser and its spreading into labelled lines ready to show. The coverage of the
 * paddocks comes first, as the rate, the amount and the nitrogen all rest on it. Figures then pass
 * through a formatter that leaves a blank for what can't be told.
 */
import { type FactLine } from '@/components/facts/facts.component';
import { type PaddockInApplication } from '@/records/land/lines';
import { getTotalArea, getTotalCoverage } from '@/records/land/paddocks';
import {
  getEstimatedAmount,
  getEstimatedNitrogenPerHectare,
  getEstimatedRate,
  isRecordingMethodAmount,
  type Spread,
} from '@/records/land/spreading';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';

export type SpreadOnPaddocks = Spread & { readonly paddocks?: readonly PaddockInApplication[] };

/** What a product is made of, in percent. */
export function nutrients(product: FertiliserProduct): FactLine {
  // Only a missing percentage becomes blank; a recorded 0 is kept as 0.
  return {
    N: product.nitrogenPercent ?? '',
    P: product.phosphorusPercent ?? '',
    K: product.potassiumPercent ?? '',
    S: product.sulphurPercent ?? '',
    Ca: product.calciumPercent ?? '',
    Mg: product.magnesiumPercent ?? '',
  };
}

/** What a rate or an amount comes to on these paddocks. A figure that nobody can tell yet keeps its place. */
export function estimates(
  spread: SpreadOnPaddocks,
  product: FertiliserProduct,
  paddocks: readonly Paddock[],
  showTotals: boolean,
): { facts: FactLine[]; note: string } {
  const { paddocks: lines = [] } = spread;
  const coverage = getTotalCoverage(lines, paddocks);
  const unit = product.rateUnit === 'kg/ha' ? 'kg' : 'L';
  // Shows the figure the user did not enter: a rate for a recorded amount, otherwise an amount. An
  // empty spread therefore gets the amount label, with a blank beside it.
  const estimate = isRecordingMethodAmount(spread)
    ? { [`Est. Rate* (${unit}/ha)`]: exact(getEstimatedRate(coverage, spread)) }
    : { [`Est. Amount* (${unit})`]: rounded(getEstimatedAmount(coverage, spread)) };
  const nitrogen = exact(getEstimatedNitrogenPerHectare(coverage, spread, product));
  const totals = {
    'Total Area (ha)': exact(getTotalArea(lines, paddocks)),
    'Total Coverage (ha)': exact(coverage),
  };
  return {
    facts: [...(showTotals ? [totals] : []), { ...estimate, [`Est. ${unit} N/ha*`]: nitrogen }],
    note: coverage
      ? '* Calculated from rate/amount and total paddock coverage.'
      : '* Put a size against all the paddocks in the Paddocks screen to have these figures calculated for you.',
  };
}

const exact = formatted({ minimumFractionDigits: 2, maximumFractionDigits: 2 });
const rounded = formatted({ maximumFractionDigits: 0 });

function formatted(options: Intl.NumberFormatOptions): (figure: number) => string {
  const { format } = new Intl.NumberFormat('en', options);
  // Both 0 and NaN give a blank. Otherwise 500 becomes '500.00' with two decimals and 1000 becomes
  // '1,000' without.
  return (figure) => (figure ? format(figure) : '');
}
