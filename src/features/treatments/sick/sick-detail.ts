import { type Milestone } from '@/components/milestones/milestones.component';
import { type RecordDetail, type RecordStanding } from '@/components/record-detail/record-detail.component';
import { formatDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';
import { wayTo } from '@/navigation/way-to';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';

import { areasText } from '@/records/herd-treatments/affected-areas';
import { getAnimalOrBirthId } from '../cow';
import { diseaseText } from '../texts';
import { fateText, isSick } from './fate';
import { addTreatment, recordFate } from './sick-actions';

export function sickPage(record: SickAndDiseasedRecord): RecordDetail<SickAndDiseasedRecord> {
  const { observedDate, separationDate, outcomeDate } = record;
  return {
    standing: standingOf(record),
    facts: [
      { Disease: diseaseText(record) },
      {
        'Area Affected': areasText(record.affectedAreas) || 'None',
        Outcome: isSick(record) ? undefined : outcomeText(record),
      },
    ],
    milestones: [
      passed('Observed Date', observedDate),
      ...(separationDate ? [passed('Separated Date', separationDate)] : []),
      isSick(record)
        ? { mark: 'none', title: 'Outcome Date', lines: ['TBC'] }
        : passed('Outcome Date', outcomeDate),
    ],
  };
}

function standingOf(record: SickAndDiseasedRecord): RecordStanding<SickAndDiseasedRecord> {
  const standing = { heading: `Cow ${getAnimalOrBirthId(record)}`, stages: ['Current', 'Completed'] };
  const editedOn = wayTo('AddSickAndDiseasedPage', { treatment: record });
  if (isSick(record)) {
    return { ...standing, at: 0, actions: [addTreatment], otherActions: [recordFate], editedOn };
  }
  return {
    ...standing,
    at: 2,
    messages: [outcomeText(record), `Outcome Recorded: ${formatDate(record.outcomeDate, 'D MMM YYYY')}`],
    editedOn: isAnimalTreatment(record) ? editedOn : undefined,
  };
}

function passed(title: string, date: Moment | undefined): Milestone {
  return { mark: 'checked', title, lines: [formatDate(date, 'ddd D MMM YYYY')] };
}

function outcomeText(record: SickAndDiseasedRecord): string {
  return fateText(record) || record.outcome;
}
