/*
 * Maps the name of each page to the way to get its class. An entry has one of two forms: an object
 * that already holds the class, or a function that imports the page's module. The classes imported
 * at the top are part of the code that loads with this table, so the first page needs no further
 * request. The table reaches PageLoader through pageTableToken in the boot providers, and
 * AppStartupService has the pages loaded ahead after the first refresh.
 */
import { fittingPages } from '@/navigation/fitting-pages';
import type { PageTable } from '@/navigation/page-loader';
import { EulaPage } from '@/pages/eula/eula.page';
import { LoginPage } from '@/pages/login/login.page';
import { RecommendedUpgradeAppPage } from '@/pages/recommended-upgrade-app/recommended-upgrade-app.page';
import { UpgradeAppPage } from '@/pages/upgrade-app/upgrade-app.page';
import { VantelleLandingPage } from '@/pages/vantelle-landing/vantelle-landing.page';
import { WelcomePage } from '@/pages/welcome/welcome.page';
import { WhatsNewPage } from '@/pages/whats-new/whats-new.page';

import { TabsPage } from './tabs/tabs.page';

/** All pages. Those that the app can start with come with it; every other page loads when opened. */
export const pageTable: PageTable = fittingPages({
  // The arrow function matters: a bare import() would start loading the page as soon as this table
  // is created. The path has to stay a literal, because the bundler finds the files to split off
  // by reading it.
  AboutPage: () => import('@/pages/about/about.page'),
  // Several keys can share a module. This one also serves AddFeedProductPage and
  // AddFertiliserProductPage, so the path alone doesn't tell which page is meant; the key does.
  // The module is fetched and evaluated once, however many of its pages are opened.
  AddAgrichemicalProductPage: () => import('@/pages/products/add-product/add-product.pages'),
  // The only key for adding an agrichemical, whereas the detail page below has one key with V2 and
  // one without.
  AddAgrichemicalV2Page: () => import('@/pages/agrichemicals/add-agrichemical-v2/add-agrichemical-v2.page'),
  AddDiseasePage: () => import('@/pages/add-disease/add-disease.page'),
  AddDrenchPage: () => import('@/pages/drenches/add-drench/add-drench.page'),
  AddDrugPage: () => import('@/pages/add-drug/add-drug.page'),
  AddDryCowTreatmentPage: () => import('@/pages/add-dry-cow-treatment/add-dry-cow-treatment.page'),
  AddFertiliserPage: () => import('@/pages/fertilisers/add-fertiliser/add-fertiliser.page'),
  AddFeedPage: () => import('@/pages/feeds/add-feed/add-feed.page'),
  // Adds a product, from the module shared by the three kinds of product; AddFeedPage above has a
  // module of its own in the feeds folder.
  AddFeedProductPage: () => import('@/pages/products/add-product/add-product.pages'),
  AddFertiliserProductPage: () => import('@/pages/products/add-product/add-product.pages'),
  AddItemPage: () => import('@/pages/add-item/add-item.page'),
  AddPaddockNotePage: () => import('@/pages/paddocks/add-paddock-note/add-paddock-note.page'),
  AddPaddockPage: () => import('@/pages/paddocks/add-paddock/add-paddock.page'),
  AddSickAndDiseasedPage: () =>
    import('@/pages/sick-and-diseased/add-sick-and-diseased/add-sick-and-diseased.page'),
  AddTeatSalveTreatmentPage: () =>
    import('@/pages/teat-salve/add-teat-salve-treatment/add-teat-salve-treatment.page'),
  AddTreatmentPage: () => import('@/pages/add-treatment/add-treatment.page'),
  AddVaccinePage: () => import('@/pages/vaccines/add-vaccine/add-vaccine.page'),
  // Shares its module with FeedProductDetailPage and FertiliserProductDetailPage. The lists and
  // the selection of products are arranged in the same way, with one module for three keys.
  AgrichemicalProductDetailPage: () => import('@/pages/products/product-detail/product-detail.pages'),
  AgrichemicalProductsListPage: () => import('@/pages/products/products-list/products-list.pages'),
  AgrichemicalSelectProductPage: () => import('@/pages/products/select-product/select-product.pages'),
  // This page and its V2 are separate modules under separate keys, so the name that is asked for
  // decides which one opens. Removing either key affects only the callers that use that name.
  AgrichemicalDetailPage: () => import('@/pages/agrichemicals/agrichemical-detail/agrichemical-detail.page'),
  AgrichemicalDetailV2Page: () =>
    import('@/pages/agrichemicals/agrichemical-detail-v2/agrichemical-detail-v2.page'),
  AgrichemicalsListPage: () => import('@/pages/agrichemicals/agrichemicals-list/agrichemicals-list.page'),
  // Eight keys lead to the pillar help module, so a change there can affect all of them. Animals,
  // Coop and EnvironmentPlan have a key with Mqf and one without; Milk has only the one without,
  // and People only the one with it.
  AnimalsPillarHelpMqfPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  AnimalsPillarHelpPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  // Easily confused with the next key: this one says Animal, the other Animals. Both are in the
  // same module, together with DiseasesReportPage and TreatmentsReportPage.
  AnimalReportsLandingPage: () => import('@/pages/animal-reports/animal-reports.pages'),
  AnimalsReportPage: () => import('@/pages/animal-reports/animal-reports.pages'),
  AnimalTreatmentsListPage: () => import('@/pages/animal-treatments-list/animal-treatments-list.page'),
  // Keys are case-sensitive and can't be derived from the path: here AT is in capitals, while the
  // folder is at-record-outcome.
  ATRecordOutcomePage: () => import('@/pages/at-record-outcome/at-record-outcome.page'),
  CollectionsPage: () => import('@/pages/collections/collections.page'),
  // Modals are listed like full pages, and their code is split off in the same way.
  ConfirmModalPage: () => import('@/pages/confirm-modal/confirm-modal.page'),
  CoopPillarHelpMqfPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  CoopPillarHelpPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  DashboardLandingPage: () => import('@/pages/dashboard/dashboard-landing/dashboard-landing.page'),
  // Not the same as DatePickerModalPage, which is a module of its own.
  DateOnlyPickerModalPage: () => import('@/pages/date-only-picker-modal/date-only-picker-modal.page'),
  DatePickerModalPage: () => import('@/pages/date-picker-modal/date-picker-modal.page'),
  // Comes from animal-months.pages, which is in the same folder as animal-reports.pages but loads
  // separately. DiseaseTypeReportPage and MonthlyAnimalsReportPage come with it.
  DaysOutOfVatReportPage: () => import('@/pages/animal-reports/animal-months.pages'),
  DiseaseTypeReportPage: () => import('@/pages/animal-reports/animal-months.pages'),
  DiseasesReportPage: () => import('@/pages/animal-reports/animal-reports.pages'),
  DrenchTreatmentDetailPage: () =>
    import('@/pages/drenches/drench-treatment-detail/drench-treatment-detail.page'),
  DrenchTreatmentsListPage: () =>
    import('@/pages/drenches/drench-treatments-list/drench-treatments-list.page'),
  DrugCabinetPage: () => import('@/pages/drug-cabinet/drug-cabinet.page'),
  DryCowTreatmentDetailPage: () => import('@/pages/dry-cow-treatment-detail/dry-cow-treatment-detail.page'),
  DryCowTreatmentsListPage: () => import('@/pages/dry-cow-treatments-list/dry-cow-treatments-list.page'),
  // The page for feed applications is another module, so a change to one of the two doesn't reach
  // the other by itself.
  EditPaddockInApplicationPage: () =>
    import('@/pages/edit-paddock-in-application/edit-paddock-in-application.page'),
  EditPaddockInFeedApplicationPage: () =>
    import('@/pages/edit-paddock-in-feed-application/edit-paddock-in-feed-application.page'),
  // The two EnvironmentPlan keys belong to the pillar help pages too, though their names don't say
  // so.
  EnvironmentPlanMqfPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  EnvironmentPlanPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  EulaPage: { EulaPage },
  FarmSelectorPage: () => import('@/pages/farm-selector/farm-selector.page'),
  FatalErrorModalPage: () => import('@/pages/fatal-error-modal/fatal-error-modal.page'),
  FeedCountryOfOriginModalPage: () =>
    import('@/pages/feed-country-of-origin-modal/feed-country-of-origin-modal.page'),
  FeedDetailPage: () => import('@/pages/feeds/feed-detail/feed-detail.page'),
  // Feed dockets have their own folders outside of feeds, and their own keys for detail and list.
  FeedDocketDetailPage: () => import('@/pages/feed-docket-detail/feed-docket-detail.page'),
  FeedDocketsListPage: () => import('@/pages/feed-dockets-list/feed-dockets-list.page'),
  FeedProductDetailPage: () => import('@/pages/products/product-detail/product-detail.pages'),
  FeedProductsListPage: () => import('@/pages/products/products-list/products-list.pages'),
  // The list that belongs to FeedDetailPage's folder. FeedProductsListPage, two lines up, is about
  // products and comes from the shared products module.
  FeedRecordsListPage: () => import('@/pages/feeds/feed-records-list/feed-records-list.page'),
  FeedSelectProductPage: () => import('@/pages/products/select-product/select-product.pages'),
  FepActionDetailPage: () => import('@/pages/fep-action/fep-action-detail/fep-action-detail.page'),
  FepActionsListPage: () => import('@/pages/fep-action/fep-actions-list/fep-actions-list.page'),
  FertiliserDetailPage: () => import('@/pages/fertilisers/fertiliser-detail/fertiliser-detail.page'),
  FertilisersListPage: () => import('@/pages/fertilisers/fertilisers-list/fertilisers-list.page'),
  FertiliserProductDetailPage: () => import('@/pages/products/product-detail/product-detail.pages'),
  FertiliserProductsListPage: () => import('@/pages/products/products-list/products-list.pages'),
  // One module holds the five land report pages: this one, GrownAndGrazed, HarvestedAndStored,
  // MonthlyLandReport and the landing page. Opening the landing page therefore also brings the
  // code of the reports.
  FertiliserReportPage: () => import('@/pages/land-reports/land-reports.pages'),
  FertiliserSelectProductPage: () => import('@/pages/products/select-product/select-product.pages'),
  FeedbackPage: () => import('@/pages/feedback/feedback.page'),
  GrownAndGrazedReportPage: () => import('@/pages/land-reports/land-reports.pages'),
  HarvestedAndStoredReportPage: () => import('@/pages/land-reports/land-reports.pages'),
  ImportSettingsPage: () => import('@/pages/import-settings/import-settings.page'),
  InstallAppPage: () => import('@/pages/install-app/install-app.page'),
  LandReportsLandingPage: () => import('@/pages/land-reports/land-reports.pages'),
  LoginPage: { LoginPage },
  // Unlike the land reports, the three Mhc pages are a module each.
  MhcChecksPage: () => import('@/pages/mhc/mhc-checks/mhc-checks.page'),
  MhcFarmSummaryPage: () => import('@/pages/mhc/mhc-farm-summary/mhc-farm-summary.page'),
  MhcMonthSummaryPage: () => import('@/pages/mhc/mhc-month-summary/mhc-month-summary.page'),
  MilkPillarHelpPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  MilkWithholdingPage: () => import('@/pages/milk-withholding/milk-withholding.page'),
  MobNamePage: () => import('@/pages/mob-name/mob-name.page'),
  MonthlyLandReportPage: () => import('@/pages/land-reports/land-reports.pages'),
  MyFarmLandingPage: () => import('@/pages/my-farm-landing/my-farm-landing.page'),
  // Belongs to the animal reports, while MonthlyLandReportPage is in the land reports' module.
  MonthlyAnimalsReportPage: () => import('@/pages/animal-reports/animal-months.pages'),
  NotesModalPage: () => import('@/pages/notes-modal/notes-modal.page'),
  NotificationSettingsPage: () => import('@/pages/notification-settings/notification-settings.page'),
  OkModalPage: () => import('@/pages/ok-modal/ok-modal.page'),
  PaddockDetailPage: () => import('@/pages/paddocks/paddock-detail/paddock-detail.page'),
  PaddockNoteDetailPage: () => import('@/pages/paddocks/paddock-note-detail/paddock-note-detail.page'),
  PaddocksListPage: () => import('@/pages/paddocks/paddocks-list/paddocks-list.page'),
  PeoplePillarHelpMqfPage: () => import('@/pages/pillar-help/pillar-help.pages'),
  PlxListPage: () => import('@/pages/plx-list/plx-list.page'),
  PracticesDetailPage: () => import('@/pages/practices/practices-detail/practices-detail.page'),
  RecommendedUpgradeAppPage: { RecommendedUpgradeAppPage },
  RecordPage: () => import('@/pages/record/record.page'),
  ReportsLandingPage: () => import('@/pages/reports-landing/reports-landing.page'),
  SadRecordOutcomePage: () => import('@/pages/sad-record-outcome/sad-record-outcome.page'),
  ServerPreferencesPage: () => import('@/pages/server-preferences/server-preferences.page'),
  SettingsLandingPage: () => import('@/pages/settings-landing/settings-landing.page'),
  SickAndDiseasedDetailPage: () =>
    import('@/pages/sick-and-diseased/sick-and-diseased-detail/sick-and-diseased-detail.page'),
  SickAndDiseasedListPage: () =>
    import('@/pages/sick-and-diseased/sick-and-diseased-list/sick-and-diseased-list.page'),
  // Found in the practices folder, next to PracticesDetailPage, and not in one of its own.
  SupportLandingPage: () => import('@/pages/practices/support-landing/support-landing.page'),
  TabsPage: { TabsPage },
  TeatSalveReasonPage: () => import('@/pages/teat-salve/teat-salve-reason/teat-salve-reason.page'),
  TeatSalveTreatmentDetailPage: () =>
    import('@/pages/teat-salve/teat-salve-treatment-detail/teat-salve-treatment-detail.page'),
  TeatSalveTreatmentsListPage: () =>
    import('@/pages/teat-salve/teat-salve-treatments-list/teat-salve-treatments-list.page'),
  TreatmentDetailPage: () => import('@/pages/treatment-detail/treatment-detail.page'),
  TreatmentDosePage: () => import('@/pages/treatment-dose/treatment-dose.page'),
  TreatmentsReportPage: () => import('@/pages/animal-reports/animal-reports.pages'),
  // Shares the fep-action folder with the detail and list pages, but is loaded on its own.
  UpdateFepActionStatusModalPage: () =>
    import('@/pages/fep-action/update-fep-action-status-modal/update-fep-action-status-modal.page'),
  UpgradeAppPage: { UpgradeAppPage },
  UpsertDoseModalPage: () => import('@/pages/upsert-dose-modal/upsert-dose-modal.page'),
  VaccineDosePage: () => import('@/pages/vaccine-dose/vaccine-dose.page'),
  VaccineTreatmentDetailPage: () =>
    import('@/pages/vaccines/vaccine-treatment-detail/vaccine-treatment-detail.page'),
  VaccineTreatmentsListPage: () =>
    import('@/pages/vaccines/vaccine-treatments-list/vaccine-treatments-list.page'),
  VantelleLandingPage: { VantelleLandingPage },
  WelcomePage: { WelcomePage },
  WhatsNewPage: { WhatsNewPage },
  // A new page is added like this one, under a key that isn't in use yet: TypeScript rejects a
  // duplicate key in an object literal.
  WindPage: () => import('@/pages/wind/wind.page'),
  YourFarmPracticesPage: () => import('@/pages/your-farm-practices/your-farm-practices.page'),
});
