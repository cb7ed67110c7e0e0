/*
 * Prepares the farm's records once, so that each card can look up its cow's past treatments.
 * `herdHistory` sorts the records and works out the return dates; `cowHistory` then picks a cow's
 * treatments for a disease, and `historyRow` words each for the list. They share the same `now`,
 * so dates and stages agree.
 */
import { type RecordRow } from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { type Now } from '@/core/dates/time';
import { getAnimalIdToEstimatedRtvMap, type ReturnDates } from '@/records/herd-treatments/return-to-vat';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { hasOtherOutcomeStatus, isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import { type Stage, stageOf } from '@/records/herd-treatments/stages';

import { areasText } from '@/records/herd-treatments/affected-areas';
import { previousTreatments } from '../history';
import { doseText } from '../texts';

/** The farm's treatments and sick animals, for the form of a new treatment. */
export interface HerdHistory {
  readonly treatments: readonly AnimalTreatment[];
  readonly sickAndDiseased: readonly SickAndDiseasedRecord[];
  readonly returnDates: ReturnDates;
  readonly now: Now;
}

export function herdHistory(
  [records, ...ofMobs]: readonly [
    (AnimalTreatment | SickAndDiseasedRecord)[],
    DrenchTreatment[],
    DryCowTreatment[],
  ],
  now: Now,
): HerdHistory {
  const treatments = records.filter(isAnimalTreatment);
  // Drench and dry cow treatments count towards the return dates too, although they don't appear
  // in `treatments`.
  const returnDates = getAnimalIdToEstimatedRtvMap([...treatments, ...ofMobs.flat()], now);
  // Records with an outcome are the sick and diseased ones; `previousTreatments` needs them beside
  // the treatments.
  const sickAndDiseased = records.filter((record): record is SickAndDiseasedRecord => !!record.outcome);
  return { treatments, sickAndDiseased, returnDates, now };
}

/** The cow's recent treatments for a disease, apart from any after which she didn't return to the vat. */
export function cowHistory(
  cow: string,
  disease: string,
  { treatments, sickAndDiseased, now }: HerdHistory,
): AnimalTreatment[] {
  return previousTreatments(cow, disease, treatments, sickAndDiseased, now).filter(
    (treatment) => !hasOtherOutcomeStatus(treatment),
  );
}

/**
 * Give it the same herd that the treatment came from, as the stage depends on that herd's return
 * dates.
 */
export function historyRow(
  treatment: AnimalTreatment,
  { returnDates, now }: HerdHistory,
): RecordRow<AnimalTreatment> {
  return {
    name: treatment.disease.name ?? '',
    detail: areasText(treatment.affectedAreas),
    summary: doseText(treatment),
    state: stateText(treatment, stageOf(treatment, now, returnDates)),
  };
}

function stateText({ returnedToVATDate }: AnimalTreatment, stage: Stage): string {
  if (stage === 'withheld') return 'In Withholding';
  if (stage === 'ready to return') return 'Ready to Be Returned to Vat';
  // Stages other than the two above and "nothing to do" all read "Treating", so a new stage would
  // too unless it gets its own line. The return date is used only when nothing is left to do.
  if (stage !== 'nothing to do') return 'Treating';
  return `Returned to Vat ${formatDate(returnedToVATDate, 'ddd D MMM YYYY A')}`;
}
