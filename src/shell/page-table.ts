import type { PageTable } from '@/navigation/page-loader.service';
import { VantelleLandingPage } from '@/pages/vantelle-landing/vantelle-landing.page';

import { TabsPage } from './tabs/tabs.page';

/** The pages that exist. What a signed-in user sees first comes with the app; every other page loads when opened. */
export const pageTable: PageTable = {
  AddDiseasePage: () => import('@/pages/add-disease/add-disease.page'),
  AddDrenchPage: () => import('@/pages/drenches/add-drench/add-drench.page'),
  AddDrugPage: () => import('@/pages/add-drug/add-drug.page'),
  AddItemPage: () => import('@/pages/add-item/add-item.page'),
  AddTreatmentPage: () => import('@/pages/add-treatment/add-treatment.page'),
  AnimalTreatmentsListPage: () => import('@/pages/animal-treatments-list/animal-treatments-list.page'),
  ATRecordOutcomePage: () => import('@/pages/at-record-outcome/at-record-outcome.page'),
  ConfirmModalPage: () => import('@/pages/confirm-modal/confirm-modal.page'),
  DateOnlyPickerModalPage: () => import('@/pages/date-only-picker-modal/date-only-picker-modal.page'),
  DatePickerModalPage: () => import('@/pages/date-picker-modal/date-picker-modal.page'),
  DrenchTreatmentDetailPage: () =>
    import('@/pages/drenches/drench-treatment-detail/drench-treatment-detail.page'),
  DrenchTreatmentsListPage: () =>
    import('@/pages/drenches/drench-treatments-list/drench-treatments-list.page'),
  DrugCabinetPage: () => import('@/pages/drug-cabinet/drug-cabinet.page'),
  EulaPage: () => import('@/pages/eula/eula.page'),
  FarmSelectorPage: () => import('@/pages/farm-selector/farm-selector.page'),
  FatalErrorModalPage: () => import('@/pages/fatal-error-modal/fatal-error-modal.page'),
  InstallAppPage: () => import('@/pages/install-app/install-app.page'),
  MilkWithholdingPage: () => import('@/pages/milk-withholding/milk-withholding.page'),
  LoginPage: () => import('@/pages/login/login.page'),
  MobNamePage: () => import('@/pages/mob-name/mob-name.page'),
  MyFarmLandingPage: () => import('@/pages/my-farm-landing/my-farm-landing.page'),
  NotesModalPage: () => import('@/pages/notes-modal/notes-modal.page'),
  OkModalPage: () => import('@/pages/ok-modal/ok-modal.page'),
  RecommendedUpgradeAppPage: () => import('@/pages/recommended-upgrade-app/recommended-upgrade-app.page'),
  RecordPage: () => import('@/pages/record/record.page'),
  ServerPreferencesPage: () => import('@/pages/server-preferences/server-preferences.page'),
  TabsPage: { TabsPage },
  TreatmentDetailPage: () => import('@/pages/treatment-detail/treatment-detail.page'),
  TreatmentDosePage: () => import('@/pages/treatment-dose/treatment-dose.page'),
  UpgradeAppPage: () => import('@/pages/upgrade-app/upgrade-app.page'),
  UpsertDoseModalPage: () => import('@/pages/upsert-dose-modal/upsert-dose-modal.page'),
  VantelleLandingPage: { VantelleLandingPage },
  WelcomePage: () => import('@/pages/welcome/welcome.page'),
  WhatsNewPage: () => import('@/pages/whats-new/whats-new.page'),
};
