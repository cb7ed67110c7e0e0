import {
  paged,
  type RecordRow,
  type RecordTab,
  tab,
  tabOnDemand,
  withoutHeading,
} from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { sortedBy } from '@/core/lists/sorted-by';
import { split } from '@/core/lists/split';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';

import { cowOrder, getAnimalOrBirthId } from '../cow';
import { removeSickAndDiseased } from '../removal';
import { getFormattedDiseaseName } from '../texts';
import { fateText, isSick } from './fate';
import { addTreatment, recordFateFromList } from './sick-actions';

type Sick = SickAndDiseasedRecord;

/** Sick animals, longest first, and those with an outcome. */
export function sickTabs(records: readonly Sick[]): RecordTab<Sick>[] {
  const [sick, past] = split(records, isSick);
  const longestFirst = sortedBy(sick, (cow) => [cow.observedDate ?? 0, ...cowOrder(cow)]);
  const latestFirst = () => sortedBy(past, (cow) => [-(cow.outcomeDate ?? 0), ...cowOrder(cow)]);
  return [
    tab('Current', withoutHeading(longestFirst, sickRow)),
    tabOnDemand('Past', () => [paged(withoutHeading(latestFirst(), pastRow))]).labelled('Completed'),
  ];
}

function sickRow(cow: Sick): RecordRow<Sick> {
  const state = `Observed Date ${formatDate(cow.observedDate, 'ddd D MMM YYYY')}`;
  return { ...row(cow), state, after: [addTreatment, recordFateFromList] };
}

function pastRow(cow: Sick): RecordRow<Sick> {
  return {
    ...row(cow),
    state: formatDate(isAnimalTreatment(cow) ? cow.treatmentStartDate : cow.outcomeDate, 'ddd D MMM YYYY'),
  };
}

function row(cow: Sick): RecordRow<Sick> {
  return {
    name: getAnimalOrBirthId(cow),
    detail: getFormattedDiseaseName(cow),
    summary: fateText(cow) || '--',
    before: [removeSickAndDiseased],
  };
}
