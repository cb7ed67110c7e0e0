import { type MilkWithholding } from '@/records/herd-treatments/herd-treatment';

interface Doses {
  readonly numberOfDoses?: number | null;
  readonly treatmentInterval?: string | null;
}

/** A single dose has none. */
export function hasInterval({ numberOfDoses }: Doses): boolean {
  return (numberOfDoses ?? 0) > 1;
}

export function areDosesPlanned(doses: Doses): boolean {
  return !!doses.numberOfDoses && (!hasInterval(doses) || !!doses.treatmentInterval);
}

/** What is asked only with some answers goes with them. */
export function settledWithholding(withholding: MilkWithholding): MilkWithholding {
  const { milkingWithholdingPeriod, milkingWithholdingType } = withholding;
  const settled = { ...withholding };
  if (settled.milkingFrequency && milkingWithholdingType !== 'Milkings') settled.milkingFrequency = null;
  if (settled.extendWhpBy24Hrs && !milkingWithholdingPeriod) settled.extendWhpBy24Hrs = null;
  return settled;
}

/** A period of 0 says it all. */
export function isWithholdingComplete(withholding: MilkWithholding, asksForExtension: boolean): boolean {
  const { milkingWithholdingPeriod, milkingWithholdingType, milkingFrequency } = withholding;
  if (!milkingWithholdingPeriod) return milkingWithholdingPeriod === 0;
  if (asksForExtension && !withholding.extendWhpBy24Hrs) return false;
  return milkingWithholdingType === 'Milkings' ? !!milkingFrequency : !!milkingWithholdingType;
}
