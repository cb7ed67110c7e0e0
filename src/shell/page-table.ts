import type { PageTable } from '@/navigation/page-loader.service';

/** The pages that exist. One that can be the first on the screen is imported here; all others load when opened. */
export const pageTable: PageTable = {
  AddDiseasePage: () => import('@/pages/add-disease/add-disease.page'),
  AddDrugPage: () => import('@/pages/add-drug/add-drug.page'),
  AddItemPage: () => import('@/pages/add-item/add-item.page'),
  AnimalTreatmentsListPage: () => import('@/pages/animal-treatments-list/animal-treatments-list.page'),
  ATRecordOutcomePage: () => import('@/pages/at-record-outcome/at-record-outcome.page'),
  ConfirmModalPage: () => import('@/pages/confirm-modal/confirm-modal.page'),
  DateOnlyPickerModalPage: () => import('@/pages/date-only-picker-modal/date-only-picker-modal.page'),
  DatePickerModalPage: () => import('@/pages/date-picker-modal/date-picker-modal.page'),
  DrugCabinetPage: () => import('@/pages/drug-cabinet/drug-cabinet.page'),
  FarmSelectorPage: () => import('@/pages/farm-selector/farm-selector.page'),
  FatalErrorModalPage: () => import('@/pages/fatal-error-modal/fatal-error-modal.page'),
  LoginPage: () => import('@/pages/login/login.page'),
  MobNamePage: () => import('@/pages/mob-name/mob-name.page'),
  MyFarmLandingPage: () => import('@/pages/my-farm-landing/my-farm-landing.page'),
  NotesModalPage: () => import('@/pages/notes-modal/notes-modal.page'),
  OkModalPage: () => import('@/pages/ok-modal/ok-modal.page'),
  RecordPage: () => import('@/pages/record/record.page'),
  TabsPage: () => import('./tabs/tabs.page'),
  TreatmentDetailPage: () => import('@/pages/treatment-detail/treatment-detail.page'),
  UpsertDoseModalPage: () => import('@/pages/upsert-dose-modal/upsert-dose-modal.page'),
  VantelleLandingPage: () => import('@/pages/vantelle-landing/vantelle-landing.page'),
};
