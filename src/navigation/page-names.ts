import type { PayloadOf, Topic } from '@/core/events/topics';

/** Every page that can be opened by name. Which of them exist yet, the page table in the shell knows. */
export type PageName =
  | 'AboutPage'
  | 'AddDiseasePage'
  | 'AddDrugPage'
  | 'AddDryCowTreatmentPage'
  | 'AddItemPage'
  | 'AddTreatmentPage'
  | 'AnimalTreatmentsListPage'
  | 'AnimalsPillarHelpMqfPage'
  | 'AnimalsPillarHelpPage'
  | 'ATRecordOutcomePage'
  | 'CollectionsPage'
  | 'ConfirmModalPage'
  | 'CoopPillarHelpMqfPage'
  | 'CoopPillarHelpPage'
  | 'DateOnlyPickerModalPage'
  | 'DatePickerModalPage'
  | 'DrugCabinetPage'
  | 'DryCowTreatmentDetailPage'
  | 'DryCowTreatmentsListPage'
  | 'EditPaddockInApplicationPage'
  | 'EditPaddockInFeedApplicationPage'
  | 'EnvironmentPlanMqfPage'
  | 'EnvironmentPlanPage'
  | 'EulaPage'
  | 'FarmSelectorPage'
  | 'FatalErrorModalPage'
  | 'FeedCountryOfOriginModalPage'
  | 'FeedDocketDetailPage'
  | 'FeedDocketsListPage'
  | 'FeedbackPage'
  | 'FertiliserReportPage'
  | 'HarvestedAndStoredReportPage'
  | 'ImportSettingsPage'
  | 'InstallAppPage'
  | 'LoginPage'
  | 'MilkPillarHelpPage'
  | 'MilkWithholdingPage'
  | 'MobNamePage'
  | 'MyFarmLandingPage'
  | 'NotesModalPage'
  | 'NotificationSettingsPage'
  | 'OkModalPage'
  | 'PeoplePillarHelpMqfPage'
  | 'PlxListPage'
  | 'RecommendedUpgradeAppPage'
  | 'RecordPage'
  | 'ReportsLandingPage'
  | 'SadRecordOutcomePage'
  | 'ServerPreferencesPage'
  | 'SettingsLandingPage'
  | 'TabsPage'
  | 'TreatmentDetailPage'
  | 'TreatmentDosePage'
  | 'UpgradeAppPage'
  | 'UpsertDoseModalPage'
  | 'VaccineDosePage'
  | 'VantelleLandingPage'
  | 'WelcomePage'
  | 'WhatsNewPage'
  | 'WindPage'
  | 'YourFarmPracticesPage'
  // agrichemicals
  | 'AddAgrichemicalProductPage'
  | 'AddAgrichemicalV2Page'
  | 'AgrichemicalDetailPage'
  | 'AgrichemicalDetailV2Page'
  | 'AgrichemicalProductDetailPage'
  | 'AgrichemicalProductsListPage'
  | 'AgrichemicalSelectProductPage'
  | 'AgrichemicalsListPage'
  // animal-reports
  | 'AnimalReportsLandingPage'
  | 'AnimalsReportPage'
  | 'DaysOutOfVatReportPage'
  | 'DiseaseTypeReportPage'
  | 'DiseasesReportPage'
  | 'MonthlyAnimalsReportPage'
  | 'TreatmentsReportPage'
  // dashboard
  | 'DashboardLandingPage'
  // drenches
  | 'AddDrenchPage'
  | 'DrenchTreatmentDetailPage'
  | 'DrenchTreatmentsListPage'
  // environment-reports
  | 'GrownAndGrazedReportPage'
  | 'LandReportsLandingPage'
  | 'MonthlyLandReportPage'
  // feeds
  | 'AddFeedPage'
  | 'AddFeedProductPage'
  | 'FeedDetailPage'
  | 'FeedProductDetailPage'
  | 'FeedProductsListPage'
  | 'FeedRecordsListPage'
  | 'FeedSelectProductPage'
  // fep-action
  | 'FepActionDetailPage'
  | 'FepActionsListPage'
  | 'UpdateFepActionStatusModalPage'
  // fertilisers
  | 'AddFertiliserPage'
  | 'AddFertiliserProductPage'
  | 'FertiliserDetailPage'
  | 'FertiliserProductDetailPage'
  | 'FertiliserProductsListPage'
  | 'FertiliserSelectProductPage'
  | 'FertilisersListPage'
  // mhc
  | 'MhcChecksPage'
  | 'MhcFarmSummaryPage'
  | 'MhcMonthSummaryPage'
  // paddocks
  | 'AddPaddockNotePage'
  | 'AddPaddockPage'
  | 'PaddockDetailPage'
  | 'PaddockNoteDetailPage'
  | 'PaddocksListPage'
  // practices
  | 'PracticesDetailPage'
  | 'SupportLandingPage'
  // sick-and-diseased
  | 'AddSickAndDiseasedPage'
  | 'SickAndDiseasedDetailPage'
  | 'SickAndDiseasedListPage'
  // teat-salve
  | 'AddTeatSalveTreatmentPage'
  | 'TeatSalveReasonPage'
  | 'TeatSalveTreatmentDetailPage'
  | 'TeatSalveTreatmentsListPage'
  // vaccines
  | 'AddVaccinePage'
  | 'VaccineTreatmentDetailPage'
  | 'VaccineTreatmentsListPage';

/**
 * What pages take when they are opened. A page whose openers should be checked by the compiler adds its own,
 * in a file that its openers import too:
 *
 *     declare module '@/navigation/page-names' {
 *       interface PageParameters { TreatmentDetailPage: { treatment: Treatment; readOnly?: boolean } }
 *     }
 */
export interface PageParameters {
  AddItemPage: {
    title: string;
    items: readonly string[];
    selectedItem?: string;
    /** The topic that carries the answer. */
    selectItemEvent: TextTopic;
    type?: 'paddocksSort';
  };
  TabsPage: { initialTabIndex?: number };
  VantelleLandingPage: { openTab?: 'todo' | 'timeline' | 'recordings'; openMhc?: boolean };
}

/** Topics that carry one text. */
type TextTopic = { [T in Topic]: PayloadOf<T> extends [string] ? T : never }[Topic];

export type ParametersOf<N extends PageName> = N extends keyof PageParameters ? PageParameters[N] : object;
