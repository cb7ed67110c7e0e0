import { type RecordTab } from '@/components/record-list/record-tabs';
import { type Now, nowAt } from '@/core/dates/time';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import { treatmentStanding } from '@/features/treatments/treatment-detail';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { drenchTabs } from '@/features/mobs/drenches';
import { dryCowTabs } from '@/features/mobs/dry-cows';
import { vaccineTabs } from '@/features/mobs/vaccines';
import { type AnimalTreatment, isAnimalTreatment } from '@/records/animal-treatment';
import { type FeedRecord } from '@/records/feed-object-base';
import { randomHerd } from '@/testing/random-herd';
import { dose, drenched, halfDay, nowIs, treated } from '@/testing/treatments';

import { sampleAt } from '../../../dev-server/sample/whole-sample.ts';
import { type DiaryKind } from './diary-kind';
import { animalTreatments } from './kinds/animal-treatments';
import { fepActions } from './kinds/fep-actions';
import { drenches, dryCows, vaccines } from './kinds/mobs';
import { todosOf } from './todos';

const read = (kind: DiaryKind, records: readonly object[], now: Now) => {
  const { today, upcoming } = todosOf([{ kind, records }], now);
  const texts = (groups: typeof today) => groups.map(({ title, subtitle }) => `${title}: ${subtitle}`);
  return { today: texts(today), upcoming: texts(upcoming) };
};

it('names each cow once, in the order of their numbers', () => {
  const cows = [
    treated('112'),
    treated('9'),
    treated('ABCD-21-7'),
    treated('9', { externalGUID: 'another', treatmentStartDate: halfDay('2 Jun AM') }),
    treated('40', { treatmentStartDate: halfDay('4 Jun AM') }),
    treated('41', { treatmentDoses: [dose('3 Jun AM')] }),
  ];
  expect(read(animalTreatments, cows, nowIs('3 Jun 07:00'))).toEqual({
    today: ['3 Animals to be Treated: 9, ABCD-21-7, 112'],
    upcoming: ['2 Animals to be Treated: 40, 41'],
  });
});

it('keeps its order whatever the order of the kinds', () => {
  const ready = { status: 'Withholding', lastTreatmentDate: halfDay('1 May AM') };
  const kinds = [
    { kind: drenches, records: [drenched('Heifers', ready), drenched('Mob 10'), drenched('Mob 2')] },
    { kind: animalTreatments, records: [treated('12', ready), treated('12')] },
  ];
  const { today, upcoming } = todosOf(kinds, nowIs('3 Jun 07:00'));
  expect(today.map(({ title, subtitle, opens }) => [title, subtitle, ...opens])).toEqual([
    ['1 Animal to be Treated', '12', 'AnimalTreatmentsListPage', { openTab: 'Treating' }],
    ['2 Drenches to Administer', 'Mob 2, Mob 10', 'DrenchTreatmentsListPage', { openTab: 'Treating' }],
    ['1 Drench to Mark as Clear', 'Heifers', 'DrenchTreatmentsListPage', { openTab: 'Withholding' }],
  ]);
  expect(upcoming).toEqual([]);
});

it.each([
  [['4 Jun AM'], ['1 FEP Recommendation to Complete: Target Date: Tue 4 Jun 2024'], []],
  [['5 Jun PM', '', '9 Jun AM'], [], ['3 FEP Recommendations to Complete: Next Target Date: Wed 5 Jun 2024']],
  [['', 'practice'], [], ['2 FEP Actions to Complete: Next Target Date: Not Set']],
])('says when the next plan action is due: %s', (targets, today, upcoming) => {
  const actions = targets.map((target) => ({
    actionName: 'Plant flax',
    sourceStatus: 'Open',
    ...(target === 'practice'
      ? { goodFarmingPracticeDescription: target }
      : { targetCompletionDate: target && halfDay(target) }),
  }));
  expect(read(fepActions as DiaryKind, actions, nowIs('5 Jun 07:00'))).toEqual({ today, upcoming });
});

const sample = sampleAt(nowIs('3 Apr 09:00').time).records;
const active = <T extends FeedRecord>(channel: string, isOne: (record: T) => boolean = () => true) =>
  (sample[channel] as T[]).filter((record) => record.active && isOne(record));

/** Whom a list shows first under "Treating" and under "Withholding". */
const listed = <T>(tabs: RecordTab<T>[], nameOf: (record: T) => string) =>
  tabs
    .filter(({ value }) => value !== 'Completed')
    .flatMap(({ sections: [{ records }] }) => [...new Set(records.map(nameOf))].sort());

function expectAgreement<T extends FeedRecord>(
  kind: DiaryKind<T>,
  records: T[],
  tabsOf: (records: T[], now: Now) => RecordTab<T>[],
  nameOf: (record: T) => string,
) {
  const { time } = nowIs('3 Apr 09:00');
  // The clocks change on the way.
  for (let hour = 0; hour < 10 * 24; hour += 5) {
    const now = nowAt(time + hour * 3_600_000);
    const { today } = todosOf([{ kind, records }], now);
    const named = today.flatMap(({ subtitle }) => subtitle.split(', ').sort());
    expect(named).toEqual(listed(tabsOf(records, now), nameOf));
  }
}

it('never says anything else than the lists, whatever the hour', () => {
  const cows = active<AnimalTreatment>('TORV_GENERIC_TREATMENTS', isAnimalTreatment);
  expectAgreement(animalTreatments, cows, treatmentTabs, getAnimalOrBirthId);
  const mobName = (mob: { mobName: string }) => mob.mobName;
  expectAgreement(drenches, active('TORV_DRENCHES_TREATMENTS'), drenchTabs, mobName);
  expectAgreement(dryCows, active('TORV_DRY_COW_TREATMENTS'), dryCowTabs, mobName);
  expectAgreement(vaccines, active('TORV_VACCINE_TREATMENTS'), vaccineTabs, mobName);
});

const guids = (records: readonly FeedRecord[]) => records.map(({ externalGUID }) => externalGUID).sort();

it('returns a cow to the vat everywhere or nowhere, and never one who awaits a late dose', () => {
  for (let herd = 0; herd < 500; herd++) {
    const { treatments, now, ready } = randomHerd(`herd ${herd}`);
    const [, withholding] = treatmentTabs(treatments, now);
    const [{ records: inList }, { records: waiting }] = withholding.sections;
    const inDiary = animalTreatments.todos![1].today(treatments, now);
    const onPage = [...inList, ...waiting].filter((cow) => {
      const followed = { records: [cow], farm: { animalTreatments: [...treatments] }, now };
      const { actions = [] } = treatmentStanding(followed, false);
      return actions.some((action) => action.label([cow]) === 'Return to Vat');
    });
    expect([inList, inDiary, onPage].map(guids), `herd ${herd}`).toEqual(Array(3).fill(guids(ready)));
  }
});
