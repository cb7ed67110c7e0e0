import { type AnimalTreatment } from '../animal-treatment';
import { type DryCowTreatment } from '../dry-cow-treatment';
import { type HalfDay } from '@/core/dates/time';
import { beginBy, dosedHalfDays } from '@/records/herd-treatments/doses';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import { type AnyRecord } from '../feed-object-base';
import { type MergeRules } from './merging';
import { type HerdTreatment, type WithheldCourse } from '@/records/herd-treatments/herd-treatment';
import { hasOtherOutcomeStatus } from '@/records/herd-treatments/outcomes';
import { endedDate, isWithholding, plansMoreThan, withholdAgain } from '@/records/herd-treatments/stages';
import {
  getEstimatedRTVDate,
  getMeatWithholdingClearByDate,
  resumeTreatment,
} from '@/records/herd-treatments/withholding';

type Treatment = HerdTreatment & WithheldCourse & Pick<DryCowTreatment, 'onceCalvedMilkingWithholdingPeriod'>;

/** Two people have changed the treatment of a cow or mob before they heard of each other. */
export const treatmentMerging: Partial<MergeRules> = {
  withheldUntil: (record) => {
    const treatment = record as Treatment;
    if (!isTreated(treatment)) return 0;
    if (!isReadable(treatment)) return Infinity;
    // Whoever has left the herd never comes back into the vat.
    if (hasOtherOutcomeStatus(treatment)) return Infinity;
    const milk = getEstimatedRTVDate(treatment);
    const meat = getMeatWithholdingClearByDate(treatment);
    const onceCalved = treatment.onceCalvedMilkingWithholdingPeriod ?? 0;
    // Where the date can't be told, it never comes.
    return (endedDate(treatment) ?? milk) + milk + meat + onceCalved || Infinity;
  },

  withholdingFields: [
    'milkingWithholdingPeriod',
    'meatWithholdingPeriod',
    'onceCalvedMilkingWithholdingPeriod',
  ],

  repair: (merged, versions) => {
    const treatment = merged as Treatment;
    if (![merged, ...versions].every((version) => isReadable(version as Treatment))) return;
    beginByFirst(treatment, versions as readonly Treatment[]);

    // Who removed a treatment or returned her to the vat may not have known what keeps her out.
    const isKnownTo = (version: AnyRecord) => knows(version as Treatment, treatment);
    const removers = versions.filter(({ active }) => active === false);
    if (merged.active === false && !removers.some(isKnownTo)) merged.active = true;

    const returners = versions.filter((version) => endedDate(version as Treatment));
    if (!returners.some(isKnownTo)) withholdAgain(treatment);

    // Nor of another dose that was planned.
    const finishers = versions.filter((version) => hasFinished(version as Treatment));
    const isUnknownTo = (version: AnyRecord) => plansMoreThan(treatment, version as Treatment);
    if (hasFinished(treatment) && finishers.length && finishers.every(isUnknownTo))
      resumeTreatment(treatment);
  },
};

/** Whoever set the start may not have known of an earlier dose, or of an earlier end. */
function beginByFirst(treatment: Treatment, versions: readonly Treatment[]): void {
  const first = firstDone(treatment);
  const isChosen = versions.some(
    (version) => version.treatmentStartDate === treatment.treatmentStartDate && firstDone(version) === first,
  );
  if (first && !isChosen) beginBy(treatment, first);
}

/** The half-day of the first dose, or else of the end. */
function firstDone(treatment: Treatment): HalfDay | null | undefined {
  return dosedHalfDays(treatment).find(Boolean) ?? treatment.lastTreatmentDate;
}

/** Not where she has left the herd: no dose is to come any more. */
const hasFinished = (treatment: Treatment) =>
  isTreated(treatment) && (isWithholding(treatment) || !!endedDate(treatment));
const isTreated = (record: HerdTreatment) => isAnimalTreatment(record as AnimalTreatment);

/** Records lie in storage as they came. */
function isReadable({ treatmentDoses }: Treatment): boolean {
  return treatmentDoses == null || Array.isArray(treatmentDoses);
}

/** Whether a version has all doses of another, and keeps her out as long. */
function knows(version: Treatment, other: Treatment): boolean {
  if (!isTreated(other)) return true;
  const doses = new Set(version.treatmentDoses?.map(({ externalGUID }) => externalGUID));
  const hasAll = (other.treatmentDoses ?? []).every(({ externalGUID }) => doses.has(externalGUID));
  return hasAll && isTreated(version) && !(getEstimatedRTVDate(version) < getEstimatedRTVDate(other));
}
