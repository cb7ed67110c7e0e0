import { hasOption, type OptionList, optionText } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { type AgrichemicalApplicationV2, type WindDetails } from '@/records/agrichemical-application';

/** Stored ranges overlap at their ends; the labels don't. */
export const windSpeeds: OptionList = {
  label: 'Wind Speed',
  rows: [
    ['None'],
    [new SelectButton('1 - 5 km/hour', '1 - 5 km/h'), new SelectButton('5 - 10 km/hour', '6 - 10 km/h')],
    [new SelectButton('10 - 15 km/hour', '11 - 15 km/h'), new SelectButton('15+ km/hour', '16+ km/h')],
  ],
};

/**
 * Directions that the wind comes from, in rows as on a map, with the rotation of an arrow that shows where it blows.
 */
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

/** Without wind there is no direction. */
export function withSpeed({ direction }: WindDetails, speed: string | null): WindDetails {
  return { speed, direction: speed === 'None' ? null : direction };
}

export function isWindTold({ speed, direction }: WindDetails): boolean {
  return speed === 'None' || (!!speed && !!direction);
}

/** "6 - 10 km/h, North Westerly"; `''` if speed or direction is missing. */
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
