import { withDecimals } from '@/core/texts/amount';

import { type FertiliserApplication } from '@/records/fertiliser-application';
import { type FertiliserProduct } from '@/records/products';
import { getProduct } from '@/records/land/catalogue';

/*
 * How much fertiliser was spread, and how much nitrogen with it. `area` comes from `getTotalCoverage`: in hectares, or
 * 0 if the size of a paddock isn't known. Amounts are in kilograms, or in litres for liquids.
 */

export type SpreadAmount = Pick<
  FertiliserApplication,
  'recordingMethod' | 'rateApplied' | 'amountApplied' | 'amountUnit'
>;

export function isRecordingMethodAmount({ recordingMethod }: SpreadAmount): boolean {
  return recordingMethod === 'Amount';
}

export function getEstimatedRate(area: number, application: SpreadAmount): number {
  return area ? (unitOf(application) * (application.amountApplied ?? 0)) / area : 0;
}

export function getEstimatedAmount(area: number, { rateApplied }: SpreadAmount): number {
  return (rateApplied ?? 0) * area;
}

export function getEstimatedNitrogenPerHectare(
  area: number,
  application: SpreadAmount,
  product: FertiliserProduct,
): number {
  if (!area) return 0;
  const { rateApplied, amountApplied } = application;
  const rate = isRecordingMethodAmount(application) ? (amountApplied ?? 0) / area : (rateApplied ?? 0);
  return unitOf(application) * (rate * nitrogenIn(product));
}

/** If false, `getEffectiveNitrogen` and `getEffectiveAmountKgs` return 0 because the area isn't known. */
export function canCalculateNitrogenAmount(area: number, application: SpreadAmount): boolean {
  return isRecordingMethodAmount(application) || !!area;
}

export function getEffectiveNitrogen(
  area: number,
  application: SpreadAmount,
  product: FertiliserProduct,
): number {
  const { rateApplied, amountApplied } = application;
  const nitrogen = nitrogenIn(product);
  const amount = isRecordingMethodAmount(application)
    ? (amountApplied ?? 0) * nitrogen
    : (rateApplied ?? 0) * nitrogen * area;
  return unitOf(application) * amount;
}

export function getEffectiveAmountKgs(area: number, application: SpreadAmount): number {
  const { rateApplied, amountApplied } = application;
  const amount = isRecordingMethodAmount(application) ? (amountApplied ?? 0) : (rateApplied ?? 0) * area;
  return unitOf(application) * amount;
}

/** A tonne is 1000 kg. */
function unitOf({ amountUnit }: SpreadAmount): number {
  return amountUnit === 't' ? 1000 : 1;
}

/** Many of a farm's own products have no percentage. */
function nitrogenIn({ nitrogenPercent }: FertiliserProduct): number {
  return (nitrogenPercent ?? 0) / 100;
}

/** "1,250.50"; `''` for 0, which means that something is unknown. */
export function formatDecimal(value: number | null | undefined, decimals: 0 | 1 | 2 = 2): string {
  return value ? withDecimals(value, decimals) : '';
}

export function isEffluent(product: FertiliserProduct | undefined): boolean {
  return product?.subType === 'Effluent';
}

export function isEffluentApplication(
  { product }: Pick<FertiliserApplication, 'product'>,
  products: readonly FertiliserProduct[],
): boolean {
  return isEffluent(getProduct(product.externalGUID, products));
}
