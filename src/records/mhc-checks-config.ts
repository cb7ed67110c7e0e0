import {
  type ExtendedMilkCoolingCheck,
  type MhcCheck,
  type MhcCheckType,
  type MhcMonthData,
  type MilkCoolingCheck,
  type PlantCheck,
  type WashCheck,
} from './mhc-month-data';

/** The content of `assets/data/mhc-checks.config.json`: all hygiene checks, and what each of them asks. */
export interface MhcChecksConfig {
  typeGroups: Record<'plantChecks' | 'tempChecks' | 'cleanlinessChecks' | 'drugExpiryChecks', MhcCheckType[]>;
  /** The checks of every month, not done yet, and the extra ones of some months. */
  initialMonthData: Pick<MhcMonthData, 'content' | 'version'>;
  extendedMilkCoolingMonthData: ExtendedMilkCoolingCheck;
  drugExpiryMonthData: PlantCheck;
  /** Texts and fields for the same checks. */
  monthConfig: MhcCheckConfig[];
  extendedMilkCoolingCheck: MhcCheckConfig;
  drugExpiryCheckConfig: MhcCheckConfig;
}

export type MhcCheckConfig = {
  /** The check's position within the month. */
  index: number;
  /** The number that is shown before the title. */
  id: number;
  type: MhcCheckType;
  title: string;
  groupTitle: 'Plant Check' | 'Temperature Check' | 'General Cleanliness' | 'Drug Expiry Check';
  /** HTML: bold words and line breaks. */
  helpText: string;
} & (
  | { checkType: 'tickCross'; params: { question: string; imageURL: string } }
  | { checkType: 'temp'; params: { inputs: MhcReading[] } }
  | { checkType: 'extendedMilkCooling'; params?: undefined }
);

export interface MhcReading {
  label: string;
  hint: string | null;
  unit: '°C' | 'min';
  /** The field of the check that is filled in. */
  model: Exclude<keyof WashCheck | keyof MilkCoolingCheck, keyof MhcCheck>;
}
