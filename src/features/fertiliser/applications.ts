import { type FactLine } from '@/components/facts/facts.component';
import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { type RecordRow, type RecordTab, section, tab } from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { compareByLetter } from '@/core/lists/natural-order';
import { split } from '@/core/lists/split';
import { markup, type Message } from '@/core/texts/markup';
import { type RecordAction } from '@/actions/record-action';
import { removal } from '@/actions/removal';
import { wayTo } from '@/navigation/way-to';
import { FertiliserApplication } from '@/records/fertiliser-application';
import { getProduct } from '@/records/land/catalogue';
import { type LandChoice } from '@/records/land/land-record';
import { type PaddockInApplication } from '@/records/land/lines';
import {
  comparePaddockNames,
  formatCoverage,
  formatPaddockLabel,
  getPaddock,
  sortPaddocksInApplication,
} from '@/records/land/paddocks';
import { getProductLabel, getProductRateAmountUnit } from '@/features/land/product-texts';
import { repeated } from '@/features/land/repeated';
import { isEffluent, isEffluentApplication, isRecordingMethodAmount } from '@/features/land/spread';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct, type ProductCabinetEntry } from '@/records/products';

import { fertiliserApplications } from './screens';

export const removeApplication = removal<FertiliserApplication>(
  { of: fertiliserApplications, ifRefused: 'drop' },
  () => ({
    modalMessage: 'This will remove this Fertilser/Effluent application. Do you wish to remove it?',
    cancelText: 'No I want the record to remain',
  }),
);

/**
 * Opens the form for a new application like this one. Started from a record's page, the new record's page replaces it.
 */
const repeat = (choice: LandChoice, popExtraLevelOnSave: boolean): RecordAction<FertiliserApplication> => ({
  label: () => 'Repeat ...',
  opens: ([application]) =>
    wayTo('AddFertiliserPage', {
      startsFrom: repeated(FertiliserApplication, application, choice),
      popExtraLevelOnSave,
    }),
});

/** `tabs = live(listedWith, fertiliserTabs)` */
export const listedWith = [
  'fertiliserApplications',
  'allPaddocks',
  'fertiliserProducts',
  'productCabinetEntries',
] as const;

type Listed = readonly [
  applications: readonly FertiliserApplication[],
  allPaddocks: readonly Paddock[],
  products: readonly FertiliserProduct[],
  cabinet: readonly ProductCabinetEntry[],
];

export function fertiliserTabs(listed: Listed): RecordTab<FertiliserApplication>[] {
  const [applications, allPaddocks, products, cabinet] = listed;
  const paddocks = [...allPaddocks].sort(comparePaddockNames);
  const again = repeat({ paddocks, products, cabinet }, false);
  const named = applications.map((application) => ({
    application,
    product: getProductLabel(application, products),
    where: formatPaddockLabel(application.paddocks, paddocks),
    on: application.appliedDate || 0,
  }));
  const latestFirst = named.sort(
    (one, other) =>
      other.on - one.on ||
      compareByLetter(one.where, other.where) ||
      compareByLetter(one.product, other.product) ||
      compareByLetter(one.application.externalGUID, other.application.externalGUID),
  );
  const [effluent, fertiliser] = split(
    latestFirst.map(({ application }) => application),
    (application) => isEffluentApplication(application, products),
  );
  const row = (application: FertiliserApplication): RecordRow<FertiliserApplication> => ({
    name: getProductLabel(application, products),
    detail: appliedText(application, products),
    summary: formatPaddockLabel(application.paddocks, paddocks),
    state: dayApplied(application),
    before: [removeApplication],
    after: [again],
  });
  return [
    tab('Fertiliser', section('History', fertiliser, row)),
    tab('Effluent', section('History', effluent, row)),
  ];
}

interface FertiliserPage extends RecordDetail<FertiliserApplication> {
  /** Not for effluent. */
  readonly fertiliser?: {
    readonly product: FertiliserProduct;
    readonly amount: FactLine;
    readonly paddocks: readonly Paddock[];
  };
}

type Farm = LandChoice & { readonly products: readonly FertiliserProduct[] };

export function fertiliserPage(application: FertiliserApplication, farm: Farm): FertiliserPage {
  const { paddocks, products } = farm;
  const product = getProduct(application.product.externalGUID, products);
  const maker = product?.manufacturer;
  const lines = application.paddocks.filter(({ active }) => active);
  const sorted = [...paddocks].sort(comparePaddockNames);
  const amount = isRecordingMethodAmount(application) ? 'Amount' : 'Rate';
  return {
    standing: {
      heading: product?.name,
      messages: [
        ...(maker && maker !== 'Other' && maker !== 'Effluent' ? [maker] : []),
        `Applied: ${dayApplied(application)}`,
      ],
      actions: [repeat(farm, true)],
      editedOn: wayTo('AddFertiliserPage', { application }),
      editCounts: 'EditFertiliserEffluentSave',
    },
    facts: sortPaddocksInApplication(lines, sorted).map((line) => ({
      'Paddock Number/Name': paddockText(line, paddocks),
      Coverage: formatCoverage(line),
    })),
    ...(product &&
      !isEffluent(product) && {
        fertiliser: {
          product,
          amount: {
            [amount]: appliedText(application, products),
            'Application Method': application.applicationMethod ?? '',
          },
          paddocks,
        },
      }),
  };
}

/** "60 kg/ha", "14.5 t" */
function appliedText(application: FertiliserApplication, products: readonly FertiliserProduct[]): string {
  const { rateApplied, amountApplied } = application;
  const applied = isRecordingMethodAmount(application) ? amountApplied : rateApplied;
  const product = getProduct(application.product.externalGUID, products);
  return applied ? `${applied} ${getProductRateAmountUnit(application, product)}` : '';
}

function dayApplied({ appliedDate }: FertiliserApplication): string {
  return formatDate(appliedDate, 'ddd D MMM YYYY');
}

function paddockText(line: PaddockInApplication, paddocks: readonly Paddock[]): Message {
  const { name = '', blockArea } = getPaddock(line, paddocks) ?? {};
  return blockArea ? markup`${name} <small>(${blockArea} ha)</small>` : name;
}
