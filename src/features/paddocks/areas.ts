/*
 * Offers the ways to say how much of a paddock was grazed and checks the answer. An area is a type
 * with an amount kept as text: fractions are chosen from a list, while the other types are typed
 * in and limited by their entry in `measures`.
 */
import { type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { type AreaGrazed } from '@/records/land/lines';

export const areaTypes: OptionList = {
  label: 'Type',
  rows: [
    [new SelectButton('Fractions', 'Fraction'), new SelectButton('Percentage', 'Percent')],
    [new SelectButton('Square Metres', 'Square Metre')],
  ],
};

export const fractions: OptionList = {
  label: 'Amount Grazed',
  rows: [
    ['1/4', '1/3'],
    ['1/2', '2/3'],
    ['3/4', new SelectButton('1', 'Whole Paddock')],
  ],
};

interface Measure {
  readonly label: string;
  readonly digits: number;
  readonly most: number;
}

/** The types that are entered as a number. */
const measures: Record<string, Measure> = {
  Percentage: { label: 'Amount Grazed (Percent)', digits: 3, most: 100 },
  'Square Metres': { label: 'Amount Grazed (Square Metres)', digits: 6, most: 999_999 },
};

/**
 * `undefined` for "Fractions" and for no type, which tells callers that there is no number to
 * enter.
 */
export function measureOf({ areaType }: AreaGrazed): Measure | undefined {
  return measures[areaType ?? ''];
}

/** Changes the type. "Fractions" begins with the whole paddock, the others without a number. */
export function inType(area: AreaGrazed, areaType: string | null): AreaGrazed {
  if (areaType === area.areaType) return area;
  return { areaType, areaGrazed: areaType === 'Fractions' ? '1' : '' };
}

/**
 * Without a measure any chosen amount will do. Otherwise "100" percent passes and "101" doesn't.
 * An empty text becomes 0 and other text NaN, and both fail the comparison.
 */
export function isAreaComplete(area: AreaGrazed): boolean {
  const measure = measureOf(area);
  if (!measure) return !!area.areaGrazed;
  const amount = Number(area.areaGrazed);
  return amount > 0 && amount <= measure.most;
}

/** In percent. */
export function isCoverage(covered: number | null | undefined): boolean {
  return !!covered && covered >= 1 && covered <= 100;
}
