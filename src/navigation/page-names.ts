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

/**
 * Every page that can be opened by name, and what it takes. The compiler holds to it whoever opens the page, and the
 * page's inputs as soon as it stands in the shell's table of those that exist.
 */
export interface PageParameters extends TakenByAskedPages {
  AboutPage: Nothing;
  AddDryCowTreatmentPage: { treatment?: DryCowTreatment };
  AddTreatmentPage: { treatment?: AnimalTreatment };
  AnimalTreatmentsListPage: { openTab?: TreatmentTab };
  AnimalsPillarHelpMqfPage: Nothing;
  AnimalsPillarHelpPage: Nothing;
  ATRecordOutcomePage: { treatment: AnimalTreatment };
  CollectionsPage: Nothing;
  ConfirmModalPage: Modal;
  CoopPillarHelpMqfPage: Nothing;
  CoopPillarHelpPage: Nothing;
  DateOnlyPickerModalPage: Modal;
  DatePickerModalPage: Modal;
  DrugCabinetPage: Nothing;
  DryCowTreatmentDetailPage: { treatment: DryCowTreatment };
  DryCowTreatmentsListPage: { openTab?: TreatmentTab };
  EnvironmentPlanMqfPage: Nothing;
  EnvironmentPlanPage: Nothing;
  EulaPage: Nothing;
  FarmSelectorPage: Nothing;
  FatalErrorModalPage: Modal;
  FeedCountryOfOriginModalPage: Modal;
  FeedDocketDetailPage: { feedDocket: FeedDocket };
  FeedDocketsListPage: Nothing;
  FeedbackPage: Nothing;
  FertiliserReportPage: Nothing;
  HarvestedAndStoredReportPage: Nothing;
  ImportSettingsPage: Nothing;
  InstallAppPage: { externalAppDefinition: ExternalAppDefinition; appLaunchParameters: LaunchParameters };
  LoginPage: Nothing;
  MilkPillarHelpPage: Nothing;
  MyFarmLandingPage: Nothing;
  NotesModalPage: Modal;
  NotificationSettingsPage: Nothing;
  OkModalPage: Modal;
  PeoplePillarHelpMqfPage: Nothing;
  PlxListPage: Nothing;
  RecommendedUpgradeAppPage: Nothing;
  RecordPage: Nothing;
  ReportsLandingPage: Nothing;
  SadRecordOutcomePage: { treatment: SickAndDiseasedRecord };
  ServerPreferencesPage: Nothing;
  SettingsLandingPage: Nothing;
  TabsPage: { initialTabIndex?: number };
  TreatmentDetailPage: {
    /** Treatments that were saved together, or a single one. */
    treatmentGroup?: AnimalTreatment[];
    treatment?: AnimalTreatment;
    readOnly?: boolean;
  };
  UpgradeAppPage: Nothing;
  UpsertDoseModalPage: Modal;
  VantelleLandingPage: { openTab?: 'todo' | 'timeline' | 'recordings'; openMhc?: boolean };
  WelcomePage: Nothing;
  WhatsNewPage: Nothing;
  YourFarmPracticesPage: Nothing;
  // agrichemicals
  AddAgrichemicalProductPage: { product?: AgrichemicalProduct };
  AddAgrichemicalV2Page: {
    /** The one that is to be changed. */
    application?: AgrichemicalApplicationV2;
    /** For a new one like it. */
    startsFrom?: AgrichemicalApplicationV2;
  };
  AgrichemicalDetailPage: { agrichemical: AgrichemicalApplication };
  AgrichemicalDetailV2Page: { application: AgrichemicalApplicationV2 };
  AgrichemicalProductDetailPage: { product: AgrichemicalProduct };
  AgrichemicalProductsListPage: Nothing;
  AgrichemicalsListPage: Nothing;
  // animal-reports
  AnimalReportsLandingPage: Nothing;
  AnimalsReportPage: Nothing;
  DaysOutOfVatReportPage: { monthTimestamp: Day };
  DiseaseTypeReportPage: { monthTimestamp: Day; diseaseType: 'Mastitis' | 'Lameness' };
  DiseasesReportPage: Nothing;
  MonthlyAnimalsReportPage: Nothing;
  TreatmentsReportPage: Nothing;
  // dashboard
  DashboardLandingPage: Nothing;
  // drenches
  AddDrenchPage: { treatment?: DrenchTreatment };
  DrenchTreatmentDetailPage: { treatment: DrenchTreatment };
  DrenchTreatmentsListPage: { openTab?: TreatmentTab };
  // environment-reports
  GrownAndGrazedReportPage: Nothing;
  LandReportsLandingPage: Nothing;
  MonthlyLandReportPage: Nothing;
  // feeds
  AddFeedPage: {
    /** The one that is to be changed. */
    application?: FeedApplication;
    /** For a new one like it. */
    startsFrom?: FeedApplication;
  };
  AddFeedProductPage: { product?: FeedProduct };
  FeedDetailPage: { application: FeedApplication };
  FeedProductDetailPage: { product: FeedProduct };
  FeedProductsListPage: Nothing;
  FeedRecordsListPage: Nothing;
  // fep-action
  FepActionDetailPage: { action: FepAction };
  FepActionsListPage: Nothing;
  UpdateFepActionStatusModalPage: Modal;
  // fertilisers
  AddFertiliserPage: {
    /** The one that is to be changed. */
    application?: FertiliserApplication;
    /** For a new one like it. */
    startsFrom?: FertiliserApplication;
    /** The page beneath goes too, once a new one is saved. */
    popExtraLevelOnSave?: boolean;
  };
  AddFertiliserProductPage: { product?: FertiliserProduct };
  FertiliserDetailPage: { fertiliser: FertiliserApplication };
  FertiliserProductDetailPage: { product: FertiliserProduct };
  FertiliserProductsListPage: Nothing;
  FertilisersListPage: Nothing;
  // mhc
  MhcChecksPage: { checkIndex: number; currentMonth: MhcSeasonMonth };
  MhcFarmSummaryPage: Nothing;
  MhcMonthSummaryPage: { currentMonth: MhcSeasonMonth };
  // paddocks
  AddPaddockNotePage: {
    /** For a new note. */
    paddock?: Paddock;
    /** The one that is to be changed. */
    note?: PaddockNote;
  };
  AddPaddockPage: { paddock?: Paddock };
  PaddockDetailPage: { paddock: Paddock };
  PaddockNoteDetailPage: { note: PaddockNote };
  PaddocksListPage: Nothing;
  // practices
  PracticesDetailPage: { practicesTopic: PracticesTopic; currentSubTopicIndex: number };
  SupportLandingPage: { expandMilk?: boolean };
  // sick-and-diseased
  AddSickAndDiseasedPage: { treatment?: SickAndDiseasedRecord };
  SickAndDiseasedDetailPage: { treatment: SickAndDiseasedRecord };
  SickAndDiseasedListPage: { openTab?: 'Current' | 'Past' };
  // teat-salve
  AddTeatSalveTreatmentPage: { treatment?: TeatSalveTreatment };
  TeatSalveTreatmentDetailPage: { treatment: TeatSalveTreatment };
  TeatSalveTreatmentsListPage: Nothing;
  // vaccines
  AddVaccinePage: { treatment?: VaccineTreatment };
  VaccineTreatmentDetailPage: { treatment: VaccineTreatment };
  VaccineTreatmentsListPage: { openTab?: TreatmentTab };
}

export type PageName = keyof PageParameters;

/** Pages that open by their name alone. */
export type PlainPage = {
  [N in PageName]: Record<never, never> extends PageParameters[N] ? N : never;
}[PageName];

type TakenByAskedPages = {
  [N in AskedPageName]: AskedPages[N]['takes'] & { answered?: Answered<N> };
};

type Nothing = Record<string, never>;

/** `Modals` tells what it takes and gives. */
type Modal = never;

type TreatmentTab = 'Treating' | 'Withholding' | 'Completed';
