/*
 * Checks that one odd record does not keep the sound ones of its kind from being shown, for
 * treatments, sick animals, mobs, plan actions, monthly checks and the drug cabinet. A table gives
 * for each kind how to make a sound record and which screens to run. The test makes sound records
 * in three states, derives odd variants from each, and runs the screens, to-dos and timeline on a
 * variant followed by the sound records. Results are not compared: an exception is the only
 * failure.
 */
import { courseOf } from '@/features/herd-treatments/timeline';
import { type RecordTab } from '@/components/record-list/record-tabs';
import config from '@/assets/data/mhc-checks.config.json';
import { cabinetList } from '@/features/drugs/drug-cabinet';
import { drugGroups } from '@/features/drugs/drug-picker';
import { fepActionDescription, fepActionPage } from '@/features/fep-actions/fep-action-page';
import { fepActionTabs } from '@/features/fep-actions/fep-action-tabs';
import { groupsOf, lastChangedBy, newMonth, seasonMonths } from '@/features/mhc/months';
import { drenchPage, drenchTabs } from '@/features/mobs/drenches';
import { dryCowPage, dryCowTabs } from '@/features/mobs/dry-cows';
import { teatSalvePage, teatSalveTabs } from '@/features/mobs/teat-salves';
import { vaccinePage, vaccineTabs } from '@/features/mobs/vaccines';
import { type RangeReport } from '@/features/reports/report';
import { periodOf } from '@/features/reports/report-period';
import { animalReports } from '@/features/reports/treatment-reports';
import { sickPage } from '@/features/treatments/sick/sick-detail';
import { sickTabs } from '@/features/treatments/sick/sick-tabs';
import { treatmentFacts, treatmentStanding } from '@/features/treatments/treatment-detail';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { monthOf, morningOf, type Now } from '@/core/dates/time';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { migrateObject } from '@/records/data-migration';
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { type FepAction } from '@/records/fep-action';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import { getAnimalIdToEstimatedRtvMap, type ReturnDates } from '@/records/herd-treatments/return-to-vat';
import { type MhcChecksConfig } from '@/records/mhc-checks-config';
import { ExtendedMilkCoolingVat, type MhcMonthData } from '@/records/mhc-month-data';
import { kindOf, type RecordListName } from '@/records/record-lists';
import { type VaccineTreatment } from '@/records/vaccine-treatment';
import { oddOnes } from '@/testing/odd-records';
import { readTab } from '@/testing/record-tabs';
import {
  dose,
  driedOff,
  drenched,
  found,
  halfDay,
  nowIs,
  salved,
  treated,
  vaccinated,
} from '@/testing/treatments';

import { type DiaryKind, type LoadedRow } from './diary-kind';
import { animalTreatments } from './kinds/animal-treatments';
import { drenches, dryCows, teatSalves, vaccines } from './kinds/mobs';
import { fepActions } from './kinds/fep-actions';
import { hygieneChecks } from './kinds/hygiene-checks';
import { sickAnimals } from './kinds/sick-animals';
import { timelineOf } from './timeline';
import { todosOf } from './todos';

const now = nowIs('5 Jun 16:30');
/**
 * Three stages of a treatment, which most rows of the table merge into their sample record. Plan
 * actions and sick animals only look whether 'status' is present: the first state gives an open
 * action or a sick cow, the other two a completed action or a sold cow.
 */
const states = [
  { lastUpdatedDate: now.time, treatmentDoses: [dose('3 Jun AM')] },
  { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') },
  { status: 'Completed', returnedToVATDate: halfDay('5 Jun AM') },
];

const cowScreens = (cows: AnimalTreatment[]) => [
  treatmentTabs([cows, [], []], now).map(readTab),
  cows.map((cow) => {
    // The standing of a cow is worked out with the farm's other treatments at hand, so these lists
    // must exist even when they are empty.
    const farm = { animalTreatments: cows, drenchTreatments: [], dryCowTreatments: [] };
    return treatmentStanding({ records: [cow], farm, now }, false);
  }),
  cows.map((cow) => [treatmentFacts([cow]), courseOf(cow, now)]),
  (animalReports.charts as readonly RangeReport<AnimalTreatment, 'animalTreatments'>[]).map(({ view }) => {
    // The period reaches back three months from the fixed time, and the doses in the sample states
    // are from two days before it.
    const { groups } = view({ animalTreatments: cows }, periodOf('3months', now), now);
    return groups.map(({ records, row }) => records.map(row));
  }),
];
const sickScreens = (cows: SickAndDiseasedRecord[]) => [sickTabs(cows).map(readTab), cows.map(sickPage)];
/**
 * Takes the two functions of a kind and returns one that needs the records only, which is the
 * shape the table asks for. Both get the same fixed time.
 */
const mobScreens =
  <T>(tabsOf: (mobs: T[], now: Now) => RecordTab<T>[], pageOf: (mob: T, now: Now) => unknown) =>
  (mobs: T[]) => [tabsOf(mobs, now).map(readTab), mobs.map((mob) => pageOf(mob, now))];
/**
 * For kinds whose tabs take a second list and whose page needs return dates. The dates are worked
 * out from the one mob that is opened. The same mob is also given to the page of a sound vaccine
 * for animal '7', since that page reads other mobs too and must bear an odd one.
 */
const withheldScreens = <T extends MobTreatment>(
  tabsOf: (lists: readonly [T[], []], now: Now) => RecordTab<T>[],
  pageOf: (mob: T, dates: ReturnDates, now: Now) => unknown,
) =>
  mobScreens<T>(
    (mobs) => tabsOf([mobs, []], now),
    (mob) => [
      pageOf(mob, getAnimalIdToEstimatedRtvMap([mob], now), now),
      vaccinePage(vaccinated('7'), [mob], now),
    ],
  );

/**
 * Search text, category and drug name match the sample entry, so it has a chance to be found. The
 * cast allows an object with just the parts given here.
 */
const cabinetScreens = (cabinet: DrugCabinetEntry[]) => {
  const { drugs, row } = cabinetList(cabinet, 'penclox');
  const categories = [{ name: 'Mastitis', drugs: [{ name: 'Penclox' }] }];
  const question = { allowedDrugCategoryNames: ['Mastitis'] };
  return [drugs.map(row), drugGroups({ categories, cabinet } as never, '', question)];
};
const planScreens = (actions: FepAction[]) => [
  fepActionTabs(actions, now).map(readTab),
  actions.map((one) => [fepActionPage(one), fepActionDescription(one)]),
];

const checksConfig = config as MhcChecksConfig;
const october = monthOf(halfDay('1 Oct AM'));
/**
 * Replaces the content of a new month with two checks, one complete and one not, the latter with a
 * vat inside. It ignores the state it is called with, so the three sound months are alike.
 */
const checked = (): MhcMonthData => ({
  ...newMonth(checksConfig, october, 100),
  content: {
    checks: [
      { '@c': '.PlantCheck', type: 'CLAWS', status: 'COMPLETE', comments: '', reason: '', actions: '' },
      {
        '@c': '.ExtendedMilkCoolingCheck',
        type: 'EXTENDED_MILK_COOLING',
        status: 'INCOMPLETE',
        milkingTime: '',
        vats: [new ExtendedMilkCoolingVat(1)],
      },
    ],
  },
});
const monthScreens = (months: MhcMonthData[]) =>
  months.flatMap((month) => {
    // Asked for as of 5 October, when the sample month is in progress, and not as of the June date
    // that the other screens use.
    const shown = seasonMonths(checksConfig, [month], { id: 100 }, nowIs('5 Oct 16:30'));
    // The diary row is fed with what the season yields, not with the stored months. That is why
    // the timeline runs here and the table leaves the row of this kind undefined.
    timelineOf([{ row: hygieneChecks, records: shown }], () => '', now);
    return shown.map(({ monthData }) => [groupsOf(checksConfig, monthData), lastChangedBy(monthData)]);
  });

// Each row holds the words for the test's name, the diary kind if there is one, the list whose
// kind steers the migration, the maker of a sound record and its screens. Typing the records as
// never[] lets screens for different record types share one table. Dry cows and teat salves set
// the doses to undefined after the spread, so that those of the first state do not get in.
it.each<
  [string, DiaryKind | undefined, RecordListName, (state: object) => object, (records: never[]) => unknown]
>([
  [
    'drug in the cabinet',
    undefined,
    'drugCabinetEntries',
    () => new DrugCabinetEntry(100, 'Penclox', 'Mastitis'),
    cabinetScreens,
  ],
  [
    'plan action',
    fepActions,
    'fepActions',
    (state) => ({
      externalGUID: 'P',
      active: true,
      farm: { idFarmLogical: 100 },
      actionName: 'Fence drain',
      sourceStatus: 'status' in state ? 'Completed' : 'Open',
      description: 'Keep cows out',
      riskRating: 'High',
      goodFarmingPracticeDescription: 'Stock are kept out of waterways',
      targetCompletionDate: now.today,
      completionDate: now.today,
      completedBy: 'Sam',
    }),
    planScreens,
  ],
  ['month of checks', undefined, 'mhcFarmData', checked, monthScreens],
  ['cow', animalTreatments, 'animalTreatments', (state) => treated('7', state), cowScreens],
  [
    'sick animal',
    sickAnimals,
    'animalTreatments',
    (state) =>
      found('7', { outcome: 'status' in state ? 'Sold' : 'Sick', separationDate: morningOf(now.time) }),
    sickScreens,
  ],
  [
    'drench',
    drenches,
    'drenchTreatments',
    (state) => drenched('7', state),
    withheldScreens(drenchTabs, drenchPage),
  ],
  [
    'dry cow',
    dryCows,
    'dryCowTreatments',
    (state) => driedOff('7', { ...state, treatmentDoses: undefined } as object),
    withheldScreens(dryCowTabs, dryCowPage),
  ],
  [
    'teat salve',
    teatSalves,
    'teatSalveTreatments',
    (state) => salved('7', { ...state, treatmentDoses: undefined } as object),
    mobScreens(teatSalveTabs, teatSalvePage),
  ],
  [
    'vaccine',
    vaccines,
    'vaccineTreatments',
    (state) => vaccinated('7', state),
    mobScreens(
      (mobs: VaccineTreatment[], now) => vaccineTabs([mobs, [], []], now),
      (mob, now) => vaccinePage(mob, [], now),
    ),
  ],
])('shows all other records when one %s is odd', (_, row, list, recordIn, screens) => {
  const records = states.map(recordIn);
  const failures = records.flatMap(oddOnes).flatMap((odd) => {
    const came = JSON.stringify(odd);
    // The odd record comes first, so an exception at it would also take away the three sound ones
    // behind it.
    const read = [migrateObject(JSON.parse(came), kindOf(list), 100), ...records];
    try {
      screens(read as never[]);
      // Only these two lists of the farm are given; a diary kind that reads another list needs it
      // added here.
      const farm = { drenchTreatments: [], dryCowTreatments: [] } as object as LoadedRow['farm'];
      // Kinds without a diary row run with an empty diary, so only their screens are really
      // tested.
      const diary = row ? [{ row, records: read, farm }] : [];
      todosOf(diary, now);
      timelineOf(diary, () => '', now);
      // An empty array adds nothing to the failures, while a caught error adds one line with the
      // variant's JSON.
      return [];
    } catch (error) {
      return [`${error} ${came}`];
    }
  });
  expect(failures).toEqual([]);
});
