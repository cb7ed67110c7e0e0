import { type MilkWithholding } from '@/records/herd-treatments/herd-treatment';

interface Doses {
  readonly numberOfDoses?: number | null;
  readonly treatmentInterval?: string | null;
}

/** A single dose needs no interval. */
export function hasInterval({ numberOfDoses }: Doses): boolean {
  return (numberOfDoses ?? 0) > 1;
}

export function areDosesPlanned(doses: Doses): boolean {
  return !!doses.numberOfDoses && (!hasInterval(doses) || !!doses.treatmentInterval);
}

/** Clears fields that no longer apply to the other ones. */
export function withoutUnusedFields(withholding: MilkWithholding): MilkWithholding {
  const { milkingWithholdingPeriod, milkingWithholdingType } = withholding;
  const settled = { ...withholding };
  if (settled.milkingFrequency && milkingWithholdingType !== 'Milkings') settled.milkingFrequency = null;
  if (settled.extendWhpBy24Hrs && !milkingWithholdingPeriod) settled.extendWhpBy24Hrs = null;
  return settled;
}

/** A period of 0 needs no unit. */
export function isWithholdingComplete(withholding: MilkWithholding, asksForExtension: boolean): boolean {
  const { milkingWithholdingPeriod, milkingWithholdingType, milkingFrequency } = withholding;
  if (!milkingWithholdingPeriod) return milkingWithholdingPeriod === 0;
  if (asksForExtension && !withholding.extendWhpBy24Hrs) return false;
  return milkingWithholdingType === 'Milkings' ? !!milkingFrequency : !!milkingWithholdingType;
}
