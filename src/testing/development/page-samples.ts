/*
 * Supplies parameters with which pages can be opened on their own, drawn from the current farm's
 * data or written out here. The result maps a page's name to a function, so records are loaded
 * only when a page's sample is asked for. The development app calls the function when an address
 * gives no parameters of its own, while a test reads just the names to tell which pages have a
 * sample. The types tie each sample to the parameters its page declares, and make the compiler
 * demand one for pages outside PlainPage.
 */
import type { Injector } from '@angular/core';

import { addHalfDays, monthOf, nowAt } from '@/core/dates/time';
import { categoriesFor } from '@/features/drugs/drug-categories';
import { MhcService } from '@/features/mhc/mhc.service';
import { PracticesInfoService } from '@/features/support/practices-info.service';
import { ExternalAppDefinitionService } from '@/navigation/launch/external-app-definition.service';
import type { ModalName, Modals } from '@/navigation/modals';
import type { PageName, PageParameters, PlainPage } from '@/navigation/page-names';
import type { RecordListName, RecordsOf } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';

/** Pages without required parameters are optional here: some show more with a record. */
type Samples = SampleOf<Exclude<PageName, PlainPage>> & Partial<SampleOf<PlainPage>>;
/**
 * A sample may be ready at once or be a promise, so a caller has to await it.
 */
type SampleOf<Names extends PageName> = {
  readonly [N in Names]: () => Taken<N> | Promise<Taken<N>>;
};
/**
 * A modal's parameters are declared in Modals, those of other pages in PageParameters.
 */
type Taken<N extends PageName> = N extends ModalName ? Modals[N]['params'] : PageParameters[N];

/** Sample parameters for each page that needs some, from the current farm's records. */
export function pageSamples(injector: Injector): Samples {
  const farmService = injector.get(FarmService);
  // Taken once per call of pageSamples, so samples asked for later still carry the time at which
  // the map was made.
  const { time, halfDay, today } = nowAt(Date.now());
  /** The record with the most data. */
  const one = async <N extends RecordListName>(name: N): Promise<RecordsOf<N>[number]> => {
    const records: RecordsOf<N>[number][] = (await farmService.loadLists([name]))[name];
    // The length of the JSON text stands for the amount of data, so one long note can outweigh
    // several short fields.
    const size = (record: object) => JSON.stringify(record).length;
    // Without a start value, reduce throws a TypeError on an empty list, so the farm needs at
    // least one record of the kind. On a tie the earlier record stays: lengths 120, 300 and 300
    // give the second.
    return records.reduce((fullest, record) => (size(record) > size(fullest) ? record : fullest));
  };
  // Takes the second of the season's months; with fewer than two it gives undefined.
  const month = async () => (await injector.get(MhcService).loadSeasonMonths())[1];

  return {
    AddAgrichemicalV2Page: async () => ({ application: await one('agrichemicalApplicationsV2') }),
    AddDrenchPage: async () => ({ treatment: await one('drenchTreatments') }),
    AddDrugPage: () => ({ allowedDrugCategoryNames: categoriesFor.animals }),
    AddDryCowTreatmentPage: async () => ({ treatment: await one('dryCowTreatments') }),
    AddFeedPage: async () => ({ application: await one('feedApplications') }),
    AddFertiliserPage: async () => ({ application: await one('fertiliserApplications') }),
    AddItemPage: () => ({
      title: 'METHOD',
      items: ['Intra-mammary', 'Topical'],
    }),
    AddPaddockNotePage: async () => ({ note: await one('allPaddockNotes') }),
    AddTeatSalveTreatmentPage: async () => ({ treatment: await one('teatSalveTreatments') }),
    AddTreatmentPage: async () => ({ treatment: await one('animalTreatments') }),
    AddVaccinePage: async () => ({ treatment: await one('vaccineTreatments') }),
    AgrichemicalDetailPage: async () => ({ agrichemical: await one('agrichemicalApplications') }),
    AgrichemicalDetailV2Page: async () => ({ application: await one('agrichemicalApplicationsV2') }),
    AgrichemicalProductDetailPage: async () => ({ product: await one('agrichemicalProducts') }),
    ATRecordOutcomePage: async () => ({ treatment: await one('animalTreatments') }),
    ConfirmModalPage: () => ({
      modalTitle: 'RETURN TO VAT',
      modalMessage: 'When did her milk go back into the vat?',
      confirmText: 'Yes',
      cancelText: 'No',
      showDate: true,
      showThreeTitter: true,
    }),
    DateOnlyPickerModalPage: () => ({ timestamp: time }),
    DatePickerModalPage: () => ({ timestamp: time }),
    DaysOutOfVatReportPage: () => ({ monthTimestamp: monthOf(today) }),
    DiseaseTypeReportPage: () => ({ monthTimestamp: monthOf(today), diseaseType: 'Mastitis' }),
    DrenchTreatmentDetailPage: async () => ({ treatment: await one('drenchTreatments') }),
    DryCowTreatmentDetailPage: async () => ({ treatment: await one('dryCowTreatments') }),
    // The covered part is a number here, whereas areaGrazed in the next sample is text.
    EditPaddockInApplicationPage: () => ({
      paddockCovered: 80,
      paddockName: 'River Flat',
    }),
    EditPaddockInFeedApplicationPage: () => ({
      areaType: 'Part Paddock',
      areaGrazed: '1.5',
      paddockName: 'River Flat',
    }),
    FatalErrorModalPage: () => ({}),
    FeedCountryOfOriginModalPage: () => ({}),
    FeedDetailPage: async () => ({ application: await one('feedApplications') }),
    FeedDocketDetailPage: async () => ({ feedDocket: await one('feedDockets') }),
    FeedProductDetailPage: async () => ({ product: await one('feedProducts') }),
    FepActionDetailPage: async () => ({ action: await one('fepActions') }),
    FertiliserDetailPage: async () => ({ fertiliser: await one('fertiliserApplications') }),
    FertiliserProductDetailPage: async () => ({ product: await one('fertiliserProducts') }),
    InstallAppPage: () => ({
      externalAppDefinition: injector.get(ExternalAppDefinitionService).APP_KESTROW,
      appLaunchParameters: {},
    }),
    MhcChecksPage: async () => ({ checkIndex: 0, currentMonth: await month() }),
    MhcMonthSummaryPage: async () => ({ currentMonth: await month() }),
    // An animal treatment serves as the withholding, so this page and the treatment pages draw on
    // the same list.
    MilkWithholdingPage: async () => ({ milkWithholding: await one('animalTreatments') }),
    NotesModalPage: () => ({ notes: 'Kicked the cups off', maxLength: 1000 }),
    OkModalPage: () => ({ modalTitle: 'OFFLINE', modalMessage: 'This needs a connection.' }),
    PaddockDetailPage: async () => ({ paddock: await one('paddocks') }),
    PaddockNoteDetailPage: async () => ({ note: await one('allPaddockNotes') }),
    PracticesDetailPage: async () => ({
      practicesTopic: (await injector.get(PracticesInfoService).loadTopics())[0],
      currentSubTopicIndex: 0,
    }),
    SadRecordOutcomePage: async () => ({ treatment: await one('sickAndDiseased') }),
    SickAndDiseasedDetailPage: async () => ({ treatment: await one('sickAndDiseased') }),
    TeatSalveTreatmentDetailPage: async () => ({ treatment: await one('teatSalveTreatments') }),
    TreatmentDetailPage: async () => ({ treatment: await one('animalTreatments') }),
    // The dose page gets a whole treatment record as its settings, as the vaccine dose page does
    // further down.
    TreatmentDosePage: async () => ({ treatmentDoseSettings: await one('animalTreatments') }),
    // This page takes only the action's name, not the record.
    UpdateFepActionStatusModalPage: async () => ({ fepActionName: (await one('fepActions')).actionName }),
    // The date is four half days back, so two whole days before the half day in which the map was
    // made.
    UpsertDoseModalPage: () => ({
      treatmentItemName: 'Cow 87',
      doseButtonText: '2nd Dose',
      date: addHalfDays(halfDay, -4),
    }),
    VaccineDosePage: async () => ({ vaccineDoseSettings: await one('vaccineTreatments') }),
    VaccineTreatmentDetailPage: async () => ({ treatment: await one('vaccineTreatments') }),
  };
}
