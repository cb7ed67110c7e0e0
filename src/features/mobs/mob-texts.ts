/*
 * Builds the short texts that tell a mob's dose, drug and dates. The two date functions differ
 * only in the weekday: `listedDate` gives "Wed 1 May 2024 AM", `shortDate` gives "1 May 2024 AM".
 */
import { formatDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';
import { chosenText, nameOr } from '@/core/texts/chosen';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import { doseAmount } from '@/features/herd-treatments/texts';

/** "2 tubes"; `''` without a unit. */
export function amountPerCow(mob: Partial<MobTreatment>): string {
  return mob.treatmentAmountType ? doseAmount(mob) : '';
}

/** "20 ml Zincbolt" */
export function mobDoseText(mob: MobTreatment): string {
  // Dropping an empty amount before joining keeps a space from leading the drug's name.
  return [amountPerCow(mob), nameOr(mob.drug, mob.otherDrugDetail)].filter(Boolean).join(' ');
}

export function mobDrugText({ drug, otherDrugDetail }: MobTreatment): string {
  return chosenText(drug, otherDrugDetail);
}

export function listedDate(time: Moment | null | undefined): string {
  return formatDate(time, 'ddd D MMM YYYY A');
}

export function shortDate(time: Moment | null | undefined): string {
  return formatDate(time, 'D MMM YYYY A');
}
