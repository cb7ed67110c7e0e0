import { type RecordRow } from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';
import { markup } from '@/core/texts/markup';
import { whereText } from '@/features/feeds/feed-records';
import { feedApplications } from '@/features/feeds/screens';
import { fertiliserApplications } from '@/features/fertiliser/screens';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { getProduct } from '@/records/land/catalogue';
import { comparePaddockNames, formatPaddockLabel, getTotalCoverage } from '@/records/land/paddocks';
import { formatAmount, formatUnitLabel, getProductRateAmountUnit } from '@/features/land/product-texts';
import {
  canCalculateNitrogenAmount,
  formatDecimal,
  getEffectiveAmountKgs,
  getEstimatedAmount,
  getEstimatedRate,
  isEffluent,
  isRecordingMethodAmount,
} from '@/features/land/spread';
import { type FertiliserProduct } from '@/records/products';
import { type RecordsNamed } from '@/records/record-lists';

/** An amount of a product that was spread or fed. One feed record may have several. */
export interface Use extends AnyRecord {
  readonly product: string;
  /** 0 if it isn't known. */
  readonly amount: number;
  readonly unit: string;
  readonly appliedDate: Moment;
  /** Sorts uses of the same day: a higher number is later. */
  readonly partOfDay?: number;
  readonly where: string;
  readonly row: () => RecordRow<Use>;
  readonly opens: WayTo;
}

export const spreadLists = ['fertiliserApplications', 'fertiliserProducts', 'allPaddocks'] as const;
export const fedLists = ['feedApplications', 'feedProducts', 'allPaddocks'] as const;

/** In tonnes. A litre of a liquid counts as a kilogram. */
export function spreadUses(farm: RecordsNamed<(typeof spreadLists)[number]>): Use[] {
  const paddocks = [...farm.allPaddocks].sort(comparePaddockNames);
  return farm.fertiliserApplications.flatMap((fertiliser): Use[] => {
    const product = getProduct(fertiliser.product.externalGUID, farm.fertiliserProducts);
    if (!product || isEffluent(product)) return [];
    const area = getTotalCoverage(fertiliser.paddocks, paddocks);
    const isKnown = canCalculateNitrogenAmount(area, fertiliser);
    const where = formatPaddockLabel(fertiliser.paddocks, paddocks);
    return [
      {
        externalGUID: fertiliser.externalGUID,
        product: product.name,
        amount: isKnown ? getEffectiveAmountKgs(area, fertiliser) / 1000 : 0,
        unit: 'Tonnes',
        appliedDate: fertiliser.appliedDate,
        where,
        row: () => ({
          name: where,
          ...amountAndRate(fertiliser, product, area),
          summary: formatDate(fertiliser.appliedDate, 'ddd D MMM YYYY'),
        }),
        opens: fertiliserApplications.detailPage(fertiliser),
      },
    ];
  });
}

/**
 * "3,000 kg (Est.)" and "250 kg/ha": one was recorded, the other is calculated if the size of all paddocks is known.
 */
function amountAndRate(
  fertiliser: FertiliserApplication,
  product: FertiliserProduct,
  area: number,
): { detail: string; state: string } {
  const { amountApplied, rateApplied } = fertiliser;
  const unit = getProductRateAmountUnit(fertiliser, product);
  const estimated = (value: string, unit: string) => (value ? `${value} ${unit} (Est.)` : '...');
  return isRecordingMethodAmount(fertiliser)
    ? {
        detail: `${amountApplied ?? ''} ${unit}`,
        state: estimated(
          formatDecimal(getEstimatedRate(area, fertiliser)),
          unit === 'litres' ? 'litres/ha' : 'kg/ha',
        ),
      }
    : {
        detail: estimated(formatDecimal(getEstimatedAmount(area, fertiliser), 0), unit.replace('/ha', '')),
        state: `${rateApplied ?? ''} ${unit}`,
      };
}

/** The report in which a unit counts, and its size in the unit of that report. Amounts in other units are unknown. */
const fedIn: Partial<Record<string, readonly [fate: Fate, size: number]>> = {
  'Square Metres': ['Grazed', 1],
  kgDM: ['Harvested and Stored', 1],
  Bales: ['Harvested and Stored', 180],
};
type Fate = 'Grazed' | 'Harvested and Stored';
const grown: readonly (string | null | undefined)[] = ['Grazed', 'Harvested and Stored'] satisfies Fate[];

/**
 * Feed that was grown on the farm, in square metres or kilograms of dry matter. The recorded unit decides on the
 * report, even if the product was changed since.
 */
export function fedUses(
  fate: Fate,
  unit: 'kgDM' | 'Square Metres',
  farm: RecordsNamed<(typeof fedLists)[number]>,
): Use[] {
  return farm.feedApplications.flatMap((application) =>
    application.products.flatMap((line): Use[] => {
      const product = getProduct(line.productExternalGUID, farm.feedProducts);
      if (!line.active || !product || !grown.includes(product.category)) return [];
      const [fateThen, size] = fedIn[line.unit ?? product.unit] ?? [product.category, 0];
      if (fateThen !== fate) return [];
      const { appliedDate, feedingDuration, groupMobName } = application;
      const amount = (line.amount ?? 0) * size;
      const where = whereText(application, farm.allPaddocks);
      return [
        {
          externalGUID: line.externalGUID,
          product: product.name,
          amount,
          unit,
          appliedDate,
          partOfDay: { AM: 0, PM: 1 }[feedingDuration] ?? 2,
          where: String(where),
          row: () => ({
            name: groupMobName,
            detail: where,
            summary: `${formatDate(appliedDate, 'ddd D MMM YYYY')} ${feedingDuration}`,
            state: markup`${formatAmount(amount)} ${formatUnitLabel({ unit, amount })}`,
          }),
          opens: feedApplications.detailPage(application),
        },
      ];
    }),
  );
}
