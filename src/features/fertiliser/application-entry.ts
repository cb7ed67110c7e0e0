import { type OptionList } from '@/components/option-list/option-list';
import { type EnteredKind } from '@/components/record-form/entered-record';
import { type FormCounts } from '@/components/record-form/form-counts';
import { SelectButton } from '@/components/select-button-list/select-button';
import { FertiliserApplication } from '@/records/fertiliser-application';
import { putWithLines } from '@/records/land/kept-lines';
import { isEffluent, isRecordingMethodAmount, type SpreadAmount } from '@/records/land/spread';
import { type FertiliserProduct } from '@/records/products';

import { removeApplication } from './applications';
import { fertiliserApplications } from './subjects';

const amount = ['recordingMethod', 'rateApplied', 'amountApplied', 'amountUnit'] as const;

export const applicationEntry = {
  of: fertiliserApplications,
  create: (farmId) => new FertiliserApplication(farmId),
  asks: ['paddocks', 'product', ...amount, 'applicationMethod', 'appliedDate', 'notes'],
  decisions: [[['product'], ['applicationMethod']]],
  defaults: ({ today }) => ({ appliedDate: today, paddocks: [] }),
  put: putWithLines,
  complete({ paddocks }) {
    for (const line of paddocks) if (!line.active) line.paddockCovered = null;
  },
  removal: removeApplication,
} satisfies EnteredKind<FertiliserApplication>;

export const applicationCounts = (isFirst: boolean): FormCounts => ({
  save: ['AddFertiliserEffluentSave'],
  screen: (step) => `${isFirst ? 'AddFertiliser' : 'EditFertiliser'}_${step}`,
});

export const recordingMethods: OptionList = {
  label: 'Recording Method',
  rows: [[new SelectButton('Rate', 'Rate Applied'), new SelectButton('Amount', 'Amount Applied')]],
};

export const applicationMethods: OptionList = {
  label: 'Application Method',
  rows: [['Fert Truck', 'Spreader'], ['Aerial']],
};

type Answers = Partial<Pick<FertiliserApplication, (typeof applicationEntry.asks)[number]>>;

/** A rate says nothing as an amount, nor does that of one product for another. */
const noAmount: Answers = { rateApplied: null, amountApplied: null };

/** A new application begins in the way that the farm recorded the last one. Effluent takes back how it was recorded. */
export function withFertiliser(
  answers: Answers,
  product: FertiliserProduct,
  earlier: readonly FertiliserApplication[],
): Answers {
  const { externalGUID } = product;
  const isSame = answers.product?.externalGUID === externalGUID;
  const way = isEffluent(product)
    ? !!answers.recordingMethod && { recordingMethod: '', applicationMethod: null }
    : answers.recordingMethod === undefined && usualWay(earlier);
  return {
    ...way,
    ...(!isSame && noAmount),
    product: { ...answers.product, externalGUID },
  };
}

function usualWay(earlier: readonly FertiliserApplication[]): Answers {
  const changed = ({ lastUpdatedDate = 0 }: FertiliserApplication) => lastUpdatedDate;
  const [last] = [...earlier].sort((one, other) => changed(other) - changed(one));
  return { recordingMethod: last?.recordingMethod ?? 'Rate', amountUnit: last?.amountUnit ?? 'kg' };
}

/** Where nobody has said it yet, a rate is meant; after effluent, which has neither, it has to be said. */
export function withRecordingMethod(answers: Answers, recordingMethod: string): Answers {
  const isSame = recordingMethod === (answers.recordingMethod ?? 'Rate');
  return { recordingMethod, ...(!isSame && noAmount) };
}

/** The number that the form asks for, but for effluent, once it has been told what the number says. */
export interface AmountField {
  readonly label: string;
  readonly amount: number | null | undefined;
  readonly decimals: number;
  /** Where there is a choice. */
  readonly units: readonly string[];
}

export function amountFieldOf(
  answers: Answers,
  product: FertiliserProduct | undefined,
): AmountField | undefined {
  if (!product || isEffluent(product) || answers.recordingMethod === '') return undefined;
  const { rateUnit } = product;
  if (!isRecordingMethodAmount(answers)) {
    const label = rateUnit ? `Rate Applied (${rateUnit})` : 'Rate Applied';
    return { label, amount: answers.rateApplied, decimals: 0, units: [] };
  }
  const label = rateUnit === 'litres/ha' ? 'Amount Applied (L)' : 'Amount Applied';
  const units = rateUnit === 'kg/ha' ? ['kg', 't'] : [];
  return { label, amount: answers.amountApplied, decimals: 2, units };
}

export function withAmount(answers: Answers, amount: number | null): Answers {
  return isRecordingMethodAmount(answers) ? { amountApplied: amount } : { rateApplied: amount };
}

type Recorded = SpreadAmount & Pick<FertiliserApplication, 'applicationMethod'>;

/** What is recorded of all that the form was told: only what goes with the product and the way of recording. */
export function recordedOf(answers: Answers, product: FertiliserProduct | undefined): Recorded {
  const nothing = { recordingMethod: null, amountUnit: null, applicationMethod: null, ...noAmount };
  const field = amountFieldOf(answers, product);
  if (!field) return nothing;
  const { amountUnit, applicationMethod = null } = answers;
  return {
    ...nothing,
    ...withAmount(answers, field.amount ?? null),
    recordingMethod: answers.recordingMethod ?? 'Rate',
    amountUnit: field.units.length ? (amountUnit ?? 'kg') : null,
    applicationMethod,
  };
}

export function isSpreadComplete(recorded: Recorded, product: FertiliserProduct | undefined): boolean {
  return isEffluent(product) || !!recorded.rateApplied || !!recorded.amountApplied;
}
