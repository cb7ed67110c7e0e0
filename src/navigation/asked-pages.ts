import type { AgrichemicalApplicationV2, WindDetails } from '@/records/agrichemical-application';
import type { TreatmentDoseSettings } from '@/records/animal-treatment';
import type { MilkWithholding } from '@/records/herd-treatments/herd-treatment';
import type { AreaGrazed } from '@/records/land/lines';
import type { AgrichemicalProduct, FeedProduct, FertiliserProduct } from '@/records/products';
import type { VaccineDoseSettings } from '@/records/vaccine-treatment';

/**
 * Pages that are opened for an answer: what each takes and gives, as `Modals` says it of dialogs. Who leaves one in any
 * other way gives nothing.
 */
export interface AskedPages {
  AddDiseasePage: { params: { selectedDisease?: string }; result: string };
  AddDrugPage: {
    params: {
      selectedDrug?: string;
      allowedDrugCategoryNames: readonly string[];
      /** What the headings call a drug, and several of them. */
      customLabelTexts?: readonly [one: string, several: string];
      /** Offers the farm's drugs among all others. */
      hideDrugCabinet?: boolean;
      /** Offers to take back what was chosen. */
      offersNone?: boolean;
    };
    result: {
      /** "Other" when it is none of the list, and nothing when it was taken back. */
      readonly drug: string;
      readonly category: string;
      /** The farm hasn't used it before. */
      readonly shouldAddToCabinet: boolean;
    };
  };
  AddItemPage: { params: { title: string; items: readonly string[]; selectedItem?: string }; result: string };
  AgrichemicalSelectProductPage: { params: ChosenProduct; result: AgrichemicalProduct };
  EditPaddockInApplicationPage: {
    params: { paddockCovered?: number; paddockCoveredLabel?: string; paddockName: string };
    result: number;
  };
  EditPaddockInFeedApplicationPage: { params: AreaGrazed & { paddockName: string }; result: AreaGrazed };
  FeedSelectProductPage: { params: ChosenProduct; result: FeedProduct };
  FertiliserSelectProductPage: { params: ChosenProduct; result: FertiliserProduct };
  MilkWithholdingPage: {
    params: { milkWithholding: MilkWithholding; showExtendWithholding?: boolean };
    result: MilkWithholding;
  };
  /** Gives "New" for a name that has yet to be told. */
  MobNamePage: { params: { selectedMobName?: string }; result: string };
  TeatSalveReasonPage: { params: { selectedReason?: string }; result: string };
  TreatmentDosePage: {
    params: { treatmentDoseSettings: TreatmentDoseSettings };
    result: TreatmentDoseSettings;
  };
  VaccineDosePage: { params: { vaccineDoseSettings: VaccineDoseSettings }; result: VaccineDoseSettings };
  WindPage: { params: Pick<AgrichemicalApplicationV2, 'windSpeed' | 'windDirection'>; result: WindDetails };
}

export type AskedPageName = keyof AskedPages;

/** Hears the first answer, or nothing when the page is gone without one. */
export type Answered<N extends AskedPageName> = (answer?: AskedPages[N]['result']) => void;

interface ChosenProduct {
  storedProductExternalGUID?: string | null;
}
