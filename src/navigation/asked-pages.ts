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
  AddDiseasePage: { takes: { selectedDisease?: string }; gives: string };
  AddDrugPage: {
    takes: {
      selectedDrug?: string;
      allowedDrugCategoryNames: readonly string[];
      /** What the headings call a drug, and several of them. */
      customLabelTexts?: readonly [one: string, several: string];
      /** Offers the farm's drugs among all others. */
      hideDrugCabinet?: boolean;
      /** Offers to take back what was chosen. */
      offersNone?: boolean;
    };
    gives: {
      /** "Other" when it is none of the list, and nothing when it was taken back. */
      readonly drug: string;
      readonly category: string;
      /** The farm hasn't used it before. */
      readonly shouldAddToCabinet: boolean;
    };
  };
  AddItemPage: { takes: { title: string; items: readonly string[]; selectedItem?: string }; gives: string };
  AgrichemicalSelectProductPage: { takes: ChosenProduct; gives: AgrichemicalProduct };
  EditPaddockInApplicationPage: {
    takes: { paddockCovered?: number; paddockCoveredLabel?: string; paddockName: string };
    gives: number;
  };
  EditPaddockInFeedApplicationPage: { takes: AreaGrazed & { paddockName: string }; gives: AreaGrazed };
  FeedSelectProductPage: { takes: ChosenProduct; gives: FeedProduct };
  FertiliserSelectProductPage: { takes: ChosenProduct; gives: FertiliserProduct };
  MilkWithholdingPage: {
    takes: { milkWithholding: MilkWithholding; showExtendWithholding?: boolean };
    gives: MilkWithholding;
  };
  /** Gives "New" for a name that has yet to be told. */
  MobNamePage: { takes: { selectedMobName?: string }; gives: string };
  TeatSalveReasonPage: { takes: { selectedReason?: string }; gives: string };
  TreatmentDosePage: {
    takes: { treatmentDoseSettings: TreatmentDoseSettings };
    gives: TreatmentDoseSettings;
  };
  VaccineDosePage: { takes: { vaccineDoseSettings: VaccineDoseSettings }; gives: VaccineDoseSettings };
  WindPage: { takes: Pick<AgrichemicalApplicationV2, 'windSpeed' | 'windDirection'>; gives: WindDetails };
}

export type AskedPageName = keyof AskedPages;

/** Hears the first answer, or nothing when the page is gone without one. */
export type Answered<N extends AskedPageName> = (answer?: AskedPages[N]['gives']) => void;

interface ChosenProduct {
  storedProductExternalGUID?: string | null;
}
