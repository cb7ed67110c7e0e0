import { hasOption, type OptionList, optionText } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { type AgrichemicalApplicationV2, type WindDetails } from '@/records/agrichemical-application';

/** What is stored overlaps at its ends; what people read doesn't. */
export const windSpeeds: OptionList = {
  label: 'Wind Speed',
  rows: [
    ['None'],
    [new SelectButton('1 - 5 km/hour', '1 - 5 km/h'), new SelectButton('5 - 10 km/hour', '6 - 10 km/h')],
    [new SelectButton('10 - 15 km/hour', '11 - 15 km/h'), new SelectButton('15+ km/hour', '16+ km/h')],
  ],
};

/** Where the wind comes from, row by row as on a map, and how far an arrow that points up turns to show it blow. */
export const compass = [
  { from: 'North West', turn: 135 },
  { from: 'North', turn: 180 },
  { from: 'North East', turn: 225 },
  { from: 'West', turn: 90 },
  { from: '', turn: 0 },
  { from: 'East', turn: 270 },
  { from: 'South West', turn: 45 },
  { from: 'South', turn: 0 },
  { from: 'South East', turn: 315 },
] as const;

/** Still air has no direction. */
export function withSpeed({ direction }: WindDetails, speed: string | null): WindDetails {
  return { speed, direction: speed === 'None' ? null : direction };
}

export function isWindTold({ speed, direction }: WindDetails): boolean {
  return speed === 'None' || (!!speed && !!direction);
}

/** "6 - 10 km/h, North Westerly"; nothing where half of it isn't known. */
export function getWindDetailsDisplayString({
  windSpeed,
  windDirection,
}: Pick<AgrichemicalApplicationV2, 'windSpeed' | 'windDirection'>): string {
  if (windSpeed === 'None') return windSpeed;
  const isKnown = compass.some(({ from }) => from && from === windDirection);
  const direction = isKnown ? `${windDirection}erly` : windDirection === 'None' ? 'None' : '';
  return direction && hasOption(windSpeeds, windSpeed)
    ? `${optionText(windSpeeds, windSpeed)}, ${direction}`
    : '';
}
