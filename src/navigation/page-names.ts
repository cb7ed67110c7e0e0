import type { Day } from '@/core/dates/time';
import type { AgrichemicalApplication, AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import type { AnimalTreatment, SickAndDiseasedRecord } from '@/records/animal-treatment';
import type { DrenchTreatment } from '@/records/drench-treatment';
import type { DryCowTreatment } from '@/records/dry-cow-treatment';
import type { FeedApplication } from '@/records/feed-application';
import type { FeedDocket } from '@/records/feed-docket';
import type { FepAction } from '@/records/fep-action';
import type { FertiliserApplication } from '@/records/fertiliser-application';
import type { Paddock } from '@/records/paddock';
import type { PaddockNote } from '@/records/paddock-note';
import type { PracticesTopic } from '@/records/practices-info';
import type { MhcSeasonMonth } from '@/records/mhc-month-data';
import type { AgrichemicalProduct, FeedProduct, FertiliserProduct } from '@/records/products';
import type { TeatSalveTreatment } from '@/records/teat-salve-treatment';
import type { VaccineTreatment } from '@/records/vaccine-treatment';

import type { Answered, AskedPageName, AskedPages } from './asked-pages';
import type { ExternalAppDefinition } from './launch/external-app-definition.service';
import type { LaunchParameters } from './launch/launch-parameters';

/** For a new treatment with another drug, when the first one was given before it. */
interface AnotherDrug<T> {
  after?: T;
  selection?: AskedPages['AddDrugPage']['result'];
}

/**
 * Every page that can be opened by name, and what it takes. The compiler holds to it whoever opens the page, and the
 * page's inputs as soon as it stands in the shell's table of those that exist.
 */
export interface PageParameters extends TakenByAskedPages {
  AboutPage: Nothing;
  AddAgrichemicalProductPage: { product?: AgrichemicalProduct };
  AddAgrichemicalV2Page: {
    /** The one that is to be changed. */
    application?: AgrichemicalApplicationV2;
    /** For a new one like it. */
    startsFrom?: AgrichemicalApplicationV2;
  };
  AddDrenchPage: { treatment?: DrenchTreatment } & AnotherDrug<DrenchTreatment>;
  AddDryCowTreatmentPage: { treatment?: DryCowTreatment };
  AddFeedPage: {
    /** The one that is to be changed. */
    application?: FeedApplication;
    /** For a new one like it. */
    startsFrom?: FeedApplication;
  };
  AddFeedProductPage: { product?: FeedProduct };
  AddFertiliserPage: {
    /** The one that is to be changed. */
    application?: FertiliserApplication;
    /** For a new one like it. */
    startsFrom?: FertiliserApplication;
    /** The page beneath goes too, once a new one is saved. */
    popExtraLevelOnSave?: boolean;
  };
  AddFertiliserProductPage: { product?: FertiliserProduct };
  AddPaddockNotePage: {
    /** For a new note. */
    paddock?: Paddock;
    /** The one that is to be changed. */
    note?: PaddockNote;
  };
  AddPaddockPage: { paddock?: Paddock };
  AddSickAndDiseasedPage: { treatment?: SickAndDiseasedRecord };
  AddTeatSalveTreatmentPage: { treatment?: TeatSalveTreatment };
  AddTreatmentPage: {
    treatment?: AnimalTreatment;
    /** The treatment is new, and takes the place of this record. */
    finding?: SickAndDiseasedRecord;
  } & AnotherDrug<AnimalTreatment>;
  AddVaccinePage: { treatment?: VaccineTreatment };
  AgrichemicalDetailPage: { agrichemical: AgrichemicalApplication };
  AgrichemicalDetailV2Page: { application: AgrichemicalApplicationV2 };
  AgrichemicalProductDetailPage: { product: AgrichemicalProduct };
  AgrichemicalProductsListPage: Nothing;
  AgrichemicalsListPage: Nothing;
  AnimalReportsLandingPage: Nothing;
  AnimalsPillarHelpMqfPage: Nothing;
  AnimalsPillarHelpPage: Nothing;
  AnimalsReportPage: Nothing;
  AnimalTreatmentsListPage: { openTab?: TreatmentTab };
  ATRecordOutcomePage: { treatment: AnimalTreatment };
  CollectionsPage: Nothing;
  ConfirmModalPage: Modal;
  CoopPillarHelpMqfPage: Nothing;
  CoopPillarHelpPage: Nothing;
  DashboardLandingPage: Nothing;
  DateOnlyPickerModalPage: Modal;
  DatePickerModalPage: Modal;
  DaysOutOfVatReportPage: { monthTimestamp: Day };
  DiseasesReportPage: Nothing;
  DiseaseTypeReportPage: { monthTimestamp: Day; diseaseType: 'Mastitis' | 'Lameness' };
  DrenchTreatmentDetailPage: { treatment: DrenchTreatment };
  DrenchTreatmentsListPage: { openTab?: TreatmentTab };
  DrugCabinetPage: Nothing;
  DryCowTreatmentDetailPage: { treatment: DryCowTreatment };
  DryCowTreatmentsListPage: { openTab?: TreatmentTab };
  EnvironmentPlanMqfPage: Nothing;
  EnvironmentPlanPage: Nothing;
  EulaPage: Nothing;
  FarmSelectorPage: Nothing;
  FatalErrorModalPage: Modal;
  FeedbackPage: Nothing;
  FeedCountryOfOriginModalPage: Modal;
  FeedDetailPage: { application: FeedApplication };
  FeedDocketDetailPage: { feedDocket: FeedDocket };
  FeedDocketsListPage: Nothing;
  FeedProductDetailPage: { product: FeedProduct };
  FeedProductsListPage: Nothing;
  FeedRecordsListPage: Nothing;
  FepActionDetailPage: { action: FepAction };
  FepActionsListPage: Nothing;
  FertiliserDetailPage: { fertiliser: FertiliserApplication };
  FertiliserProductDetailPage: { product: FertiliserProduct };
  FertiliserProductsListPage: Nothing;
  FertiliserReportPage: Nothing;
  FertilisersListPage: Nothing;
  GrownAndGrazedReportPage: Nothing;
  HarvestedAndStoredReportPage: Nothing;
  ImportSettingsPage: Nothing;
  InstallAppPage: { externalAppDefinition: ExternalAppDefinition; appLaunchParameters: LaunchParameters };
  LandReportsLandingPage: Nothing;
  LoginPage: Nothing;
  MhcChecksPage: { checkIndex: number; currentMonth: MhcSeasonMonth };
  MhcFarmSummaryPage: Nothing;
  MhcMonthSummaryPage: { currentMonth: MhcSeasonMonth };
  MilkPillarHelpPage: Nothing;
  MonthlyAnimalsReportPage: Nothing;
  MonthlyLandReportPage: Nothing;
  MyFarmLandingPage: Nothing;
  NotesModalPage: Modal;
  NotificationSettingsPage: Nothing;
  OkModalPage: Modal;
  PaddockDetailPage: { paddock: Paddock };
  PaddockNoteDetailPage: { note: PaddockNote };
  PaddocksListPage: Nothing;
  PeoplePillarHelpMqfPage: Nothing;
  PlxListPage: Nothing;
  PracticesDetailPage: { practicesTopic: PracticesTopic; currentSubTopicIndex: number };
  RecommendedUpgradeAppPage: Nothing;
  RecordPage: Nothing;
  ReportsLandingPage: Nothing;
  SadRecordOutcomePage: { treatment: SickAndDiseasedRecord };
  ServerPreferencesPage: Nothing;
  SettingsLandingPage: Nothing;
  SickAndDiseasedDetailPage: { treatment: SickAndDiseasedRecord };
  SickAndDiseasedListPage: { openTab?: 'Current' | 'Past' };
  SupportLandingPage: { expandMilk?: boolean };
  TabsPage: { initialTabIndex?: number };
  TeatSalveTreatmentDetailPage: { treatment: TeatSalveTreatment };
  TeatSalveTreatmentsListPage: Nothing;
  TreatmentDetailPage: {
    /** Treatments that were saved together, or a single one. */
    treatmentGroup?: AnimalTreatment[];
    treatment?: AnimalTreatment;
    readOnly?: boolean;
  };
  TreatmentsReportPage: Nothing;
  UpdateFepActionStatusModalPage: Modal;
  UpgradeAppPage: Nothing;
  UpsertDoseModalPage: Modal;
  VaccineTreatmentDetailPage: { treatment: VaccineTreatment };
  VaccineTreatmentsListPage: { openTab?: TreatmentTab };
  VantelleLandingPage: { openTab?: 'todo' | 'timeline' | 'recordings'; openMhc?: boolean };
  WelcomePage: Nothing;
  WhatsNewPage: Nothing;
  YourFarmPracticesPage: Nothing;
}

export type PageName = keyof PageParameters;

/** Pages that open by their name alone. */
export type PlainPage = {
  [N in PageName]: Record<never, never> extends PageParameters[N] ? N : never;
}[PageName];

type TakenByAskedPages = {
  [N in AskedPageName]: AskedPages[N]['params'] & { answered?: Answered<N> };
};

type Nothing = Record<string, never>;

/** `Modals` tells what it takes and gives. */
type Modal = never;

type TreatmentTab = 'Treating' | 'Withholding' | 'Completed';
