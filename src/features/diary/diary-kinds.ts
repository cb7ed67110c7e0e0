import type { PageName } from '@/navigation/page-names';

/** What the diary knows of one kind of record. Its timeline, to-do list and menus all read these rows. */
export interface DiaryKind {
  readonly group: DiaryGroup;
  readonly name: string;
  /** Where the chooser of new records calls it something else. */
  readonly nameOfNew?: string;
  /** Where a new one is entered. */
  readonly addPage: PageName;
  readonly listPage?: PageName;
}

export type DiaryGroup = 'Animals' | 'Herd Treatments' | 'Land' | 'Structures';

export const diaryKinds: readonly DiaryKind[] = [
  {
    group: 'Animals',
    name: 'Animal Treatments',
    addPage: 'AddTreatmentPage',
    listPage: 'AnimalTreatmentsListPage',
  },
  {
    group: 'Animals',
    name: 'Observed Sick/Mortality',
    addPage: 'AddSickAndDiseasedPage',
    listPage: 'SickAndDiseasedListPage',
  },
  {
    group: 'Land',
    name: 'Agrichemical',
    addPage: 'AddAgrichemicalV2Page',
    listPage: 'AgrichemicalsListPage',
  },
  { group: 'Land', name: 'Grazing/Feed', addPage: 'AddFeedPage', listPage: 'FeedRecordsListPage' },
  {
    group: 'Land',
    name: 'Fertiliser/Effluent',
    addPage: 'AddFertiliserPage',
    listPage: 'FertilisersListPage',
  },
  {
    group: 'Structures',
    name: 'Monthly Hygiene Check',
    addPage: 'MhcFarmSummaryPage',
    listPage: 'MhcFarmSummaryPage',
  },
  { group: 'Structures', name: 'Paddocks', addPage: 'AddPaddockPage' },
  {
    group: 'Herd Treatments',
    name: 'Drenches',
    addPage: 'AddDrenchPage',
    listPage: 'DrenchTreatmentsListPage',
  },
  {
    group: 'Herd Treatments',
    name: 'Dry Cow Treatments',
    addPage: 'AddDryCowTreatmentPage',
    listPage: 'DryCowTreatmentsListPage',
  },
  {
    group: 'Herd Treatments',
    name: 'Teat Sprays/Salves',
    nameOfNew: 'Teat Spray/Salves',
    addPage: 'AddTeatSalveTreatmentPage',
    listPage: 'TeatSalveTreatmentsListPage',
  },
  {
    group: 'Herd Treatments',
    name: 'Vaccines/Vitamins/Hormones',
    addPage: 'AddVaccinePage',
    listPage: 'VaccineTreatmentsListPage',
  },
];
