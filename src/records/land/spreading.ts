import { type FertiliserApplication } from '../fertiliser-application';
import { type FertiliserProduct } from '../products';

/** How much was spread; a form may not know all of it yet. */
export type Spread = Partial<
  Pick<FertiliserApplication, 'recordingMethod' | 'rateApplied' | 'amountApplied' | 'amountUnit'>
>;

/*
 * What follows from an amount or a rate, in kilograms or litres. The area is what was covered, in hectares: 0 where a
 * paddock has no size, and then there is no telling.
 */

export function getEstimatedRate(area: number, { amountApplied, amountUnit }: Spread): number {
  return area ? (inKilograms(amountUnit) * (amountApplied ?? 0)) / area : 0;
}

export function getEstimatedAmount(area: number, { rateApplied }: Spread): number {
  return area ? (rateApplied ?? 0) * area : 0;
}

export function getEstimatedNitrogenPerHectare(
  area: number,
  spread: Spread,
  { nitrogenPercent }: Pick<FertiliserProduct, 'nitrogenPercent'>,
): number {
  if (!area) return 0;
  const rate = isRecordingMethodAmount(spread) ? getEstimatedRate(area, spread) : (spread.rateApplied ?? 0);
  return rate * ((nitrogenPercent ?? 0) / 100);
}

export function isRecordingMethodAmount({ recordingMethod }: Spread): boolean {
  return recordingMethod === 'Amount';
}

function inKilograms(unit: string | null | undefined): number {
  return unit === 't' ? 1000 : 1;
}
