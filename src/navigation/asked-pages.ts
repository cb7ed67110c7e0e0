import type { AgrichemicalApplicationV2, WindDetails } from '@/records/agrichemical-application';
import type { TreatmentDoseSettings } from '@/records/animal-treatment';
import type { MilkWithholding } from '@/records/herd-treatments/herd-treatment';
import type { AreaGrazed } from '@/records/land/lines';
import type { AgrichemicalProduct, FeedProduct, FertiliserProduct } from '@/records/products';
import type { VaccineDoseSettings } from '@/records/vaccine-treatment';

/**
 * Pages that are opened for a result, as `Modals` lists the dialogs. It is `undefined` if the page is left in any other
 * way.
 */
export interface AskedPages {
  AddDiseasePage: { params: { selectedDisease?: string }; result: string };
  AddDrugPage: {
    params: {
      selectedDrug?: string;
      allowedDrugCategoryNames: readonly string[];
      /** The word for a drug in the headings: `['DRENCH', 'DRENCHES']` */
      customLabelTexts?: readonly [one: string, several: string];
      /** Offers the farm's drugs among all others. */
      hideDrugCabinet?: boolean;
      /** Adds an entry that clears the choice. */
      offersNone?: boolean;
    };
    result: {
      /** "Other" for a drug that isn't in the list, `""` if the choice was cleared. */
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
  /** The result is `""` if the form has to ask for a new name. */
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

/** Called with the first result, or with `undefined` when the page closes without one. */
export type Answered<N extends AskedPageName> = (answer?: AskedPages[N]['result']) => void;

interface ChosenProduct {
  storedProductExternalGUID?: string | null;
}
