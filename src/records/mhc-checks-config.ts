import {
  type ExtendedMilkCoolingCheck,
  type MhcCheck,
  type MhcCheckType,
  type MhcMonthData,
  type MilkCoolingCheck,
  type PlantCheck,
  type WashCheck,
} from './mhc-month-data';

/** What stands in `assets/data/mhc-checks.config.json`: which hygiene checks there are, and what each of them asks. */
export interface MhcChecksConfig {
  typeGroups: Record<'plantChecks' | 'tempChecks' | 'cleanlinessChecks' | 'drugExpiryChecks', MhcCheckType[]>;
  /** Every month's checks, not done yet, and those of some months only. */
  initialMonthData: Pick<MhcMonthData, 'content' | 'version'>;
  extendedMilkCoolingMonthData: ExtendedMilkCoolingCheck;
  drugExpiryMonthData: PlantCheck;
  /** What the screens of the same checks show. */
  monthConfig: MhcCheckConfig[];
  extendedMilkCoolingCheck: MhcCheckConfig;
  drugExpiryCheckConfig: MhcCheckConfig;
}

export type MhcCheckConfig = {
  /** The place among the checks of a month. */
  index: number;
  /** The number before the title. */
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
  /** The field of the check that it fills in. */
  model: Exclude<keyof WashCheck | keyof MilkCoolingCheck, keyof MhcCheck>;
}
