import {
  counted,
  paged,
  type RecordRow,
  type RecordTab,
  section,
  tab,
} from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { split } from '@/core/lists/split';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { isImported } from '@/records/external-provider';
import { isAllDosesGiven, nextPlannedDose } from '@/records/herd-treatments/doses';
import { endDate, endText, hasOtherOutcome } from '@/records/herd-treatments/outcomes';
import { doseState } from '@/records/herd-treatments/texts';

import { cowOrder, shortCowName } from './cow';
import { removeTreatment } from './removal';
import { isClear, returnDates, returnOf } from './return-to-vat';
import { isCompleted, isDueNow, isDueToday, isMeatWithheld, isTreating, isWithholding } from './stages';
import { diseaseText, doseAmount, drugText } from './texts';
import { completeTreatment, giveDose, recordOutcomeFromList, returnToVat } from './treatment-actions';

type Treatment = AnimalTreatment;

/** Each cow's way from the first dose back to the vat, as the list shows it. */
export function treatmentTabs(treatments: readonly Treatment[], now: Now): RecordTab<Treatment>[] {
  const dates = returnDates(treatments);
  const returnDate = (cow: Treatment) => returnOf([cow], dates);

  const treating = sortedBy(treatments.filter(isTreating), (cow) => [nextPlannedDose(cow), ...cowOrder(cow)]);
  const withheld = sortedBy(treatments.filter(isWithholding), (cow) => [
    returnDate(cow) ?? 0,
    ...cowOrder(cow),
  ]);
  const [today, upcoming] = split(treating, (cow) => isDueToday(cow, now));
  const [ready, waiting] = split(withheld, (cow) => isClear([cow], dates, now));
  const [withMeatWithheld, cleared] = split(treatments.filter(isCompleted), (cow) =>
    isMeatWithheld(cow, now),
  );

  const back = [returnToVat(dates), recordOutcomeFromList];
  const doseRow = (cow: Treatment) =>
    row(cow, {
      summary: [doseAmount(cow), drugText(cow)].filter(Boolean).join(' of '),
      state: doseState(cow, now),
      after: isAllDosesGiven(cow) ? [] : [giveDose, completeTreatment],
    });
  const readyRow = (cow: Treatment) =>
    row(cow, { summary: 'Ready to Be Returned to Vat', state: dateText(returnDate(cow)), after: back });
  const waitingRow = (cow: Treatment) =>
    row(cow, {
      summary: 'Estimated Return to Vat',
      state: dateText(returnDate(cow)),
      after: [recordOutcomeFromList],
    });

  return [
    tab('Treating', section('Today', today, doseRow), counted('Upcoming', upcoming, doseRow)).badged(
      treating.filter((cow) => isDueNow(cow, now)).length,
    ),
    tab(
      'Withholding',
      section('Ready to Be Returned', ready, readyRow),
      counted('In Withholding', waiting, waitingRow),
    ).badged(ready.length),
    tab(
      'Completed',
      section('In Meat Withholding', sortedBy(withMeatWithheld, cowOrder), endedRow),
      paged(
        section(
          'Cleared',
          sortedBy(cleared, (cow) => [-(endDate(cow) ?? 0), ...cowOrder(cow)]),
          endedRow,
        ),
      ),
    ),
  ];
}

function endedRow(cow: Treatment): RecordRow<Treatment> {
  return row(cow, {
    summary: endText(cow) + (cow.threeTitter === 'Yes' ? ', 3 Titter' : ''),
    state: dateText(endDate(cow), hasOtherOutcome(cow) ? 'ddd D MMM YYYY' : undefined),
  });
}

function row(cow: Treatment, says: Partial<RecordRow<Treatment>>): RecordRow<Treatment> {
  const who = { name: shortCowName(cow), detail: diseaseText(cow) };
  if (isImported(cow)) return { ...who, ...says, after: [], mark: 'IMPORTED' };
  return { ...who, ...says, before: [removeTreatment] };
}

function dateText(time: number | null | undefined, pattern = 'ddd D MMM YYYY A'): string {
  return time ? formatDate(time, pattern) : '';
}
