import { type RecordRow, type RecordSection, section } from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { compareByLetter } from '@/core/lists/natural-order';
import { type RecordScreens } from '@/actions/record-screens';
import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
  isSprayV2,
} from '@/records/agrichemical-application';
import { getProduct } from '@/records/land/catalogue';
import { comparePaddockNames, formatPaddockLabel } from '@/records/land/paddocks';
import { type Paddock } from '@/records/paddock';
import { type AgrichemicalProduct, type ProductCabinetEntry } from '@/records/products';

import { markAsGrazed, removeEarlierSpray } from './earlier-sprays';
import { type Spray } from './spray-texts';
import { removeSpray, repeatSpray } from './sprays';
import { earlierSprays, sprays } from './screens';

/** The lists that the history needs: `live(listedWith, …)` */
export const listedWith = [
  'agrichemicalApplications',
  'agrichemicalApplicationsV2',
  'allPaddocks',
  'agrichemicalProducts',
  'agrichemicalProductCabinetEntries',
] as const;

type Farm = readonly [
  earlier: readonly AgrichemicalApplication[],
  current: readonly AgrichemicalApplicationV2[],
  paddocks: readonly Paddock[],
  products: readonly AgrichemicalProduct[],
  cabinet: readonly ProductCabinetEntry[],
];

export const sprayOfAnyVersion: Pick<RecordScreens<Spray>, 'detailPage'> = {
  detailPage: (spray) => (isSprayV2(spray) ? sprays.detailPage(spray) : earlierSprays.detailPage(spray)),
};

/** Sprays of the current and of earlier versions of the app, latest first. */
export function sprayHistory([
  earlier,
  current,
  allPaddocks,
  products,
  cabinet,
]: Farm): RecordSection<Spray>[] {
  const paddocks = [...allPaddocks].sort(comparePaddockNames);
  const places = new Map<Spray, string>(
    [...earlier, ...current].map((spray) => [
      spray,
      (isSprayV2(spray) && formatPaddockLabel(spray.paddocks, paddocks)) || (spray.location ?? ''),
    ]),
  );
  const latestFirst = [...places.keys()].sort(
    (one, other) =>
      other.appliedDate - one.appliedDate ||
      compareByLetter(places.get(one)!, places.get(other)!) ||
      compareByLetter(one.externalGUID, other.externalGUID),
  );
  const again = repeatSpray({ paddocks, products, cabinet }, 'RepeatChemicalSwipe');
  const row = (spray: Spray): RecordRow<Spray> => ({
    summary: places.get(spray),
    state: formatDate(spray.appliedDate, 'ddd D MMM YYYY'),
    ...(isSprayV2(spray)
      ? {
          name: chemicalNames(spray, products),
          detail: `${spray.rateApplied ?? ''} L/ha`,
          before: [removeSpray],
          after: [again],
        }
      : {
          name: spray.product?.name ?? '',
          detail: spray.rate,
          before: [removeEarlierSpray],
          after: [markAsGrazed],
        }),
  });
  return [section('History', latestFirst, row)];
}

function chemicalNames(
  { products: lines }: AgrichemicalApplicationV2,
  products: readonly AgrichemicalProduct[],
) {
  const names = lines.map((line) => line.active && getProduct(line.productExternalGUID, products)?.name);
  return names
    .filter((name) => !!name)
    .sort()
    .join(', ');
}
