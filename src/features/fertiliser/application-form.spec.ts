import { FertiliserApplication } from '@/records/fertiliser-application';
import { type FertiliserProduct } from '@/records/products';
import { product } from '@/testing/land';

import {
  amountFieldOf,
  isSpreadComplete,
  withAmount,
  withFertiliser,
  withRecordingMethod,
} from './application-form';

const products = {
  Urea: product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha' }),
  Potash: product<FertiliserProduct>('Potash', { rateUnit: 'kg/ha' }),
  Brew: product<FertiliserProduct>('Brew', { rateUnit: 'litres/ha' }),
  Compost: product<FertiliserProduct>('Compost'),
  Pond: product<FertiliserProduct>('Pond', { subType: 'Effluent', rateUnit: 'litres/ha' }),
};
const inTonnes = { recordingMethod: 'Amount', amountUnit: 't', lastUpdatedDate: 9 };
const earlier = [{ lastUpdatedDate: 3 }, inTonnes].map((but) =>
  Object.assign(new FertiliserApplication(100), but),
);

type Step = keyof typeof products | 'Rate' | 'Amount' | 'kg' | 't' | number;

/** A person chooses a product, then the way of recording, or types a number. */
function entered(
  steps: readonly Step[],
  before: readonly FertiliserApplication[],
  answers: Partial<FertiliserApplication> = {},
) {
  let chosen = Object.values(products).find(
    ({ externalGUID }) => externalGUID === answers.product?.externalGUID,
  );
  for (const step of steps) {
    if (typeof step === 'number') answers = { ...answers, ...withAmount(answers, step) };
    else if (step === 'kg' || step === 't') answers = { ...answers, amountUnit: step };
    else if (step === 'Rate' || step === 'Amount')
      answers = { ...answers, ...withRecordingMethod(answers, step, chosen!, before) };
    else {
      chosen = products[step];
      answers = { ...answers, ...withFertiliser(answers, chosen, before) };
    }
  }
  const { recordingMethod, rateApplied, amountApplied, amountUnit } = answers;
  return {
    field: amountFieldOf(answers, chosen)?.label,
    recorded: [recordingMethod, rateApplied, amountApplied, amountUnit].join(' ').trim(),
    canSave: isSpreadComplete(answers, chosen),
  };
}

it.each<[Step[], string, string | undefined, boolean, FertiliserApplication[]?]>([
  [['Urea'], 'Rate', 'Rate Applied (kg/ha)', false],
  [['Urea', 60], 'Rate 60', 'Rate Applied (kg/ha)', true],
  [['Urea', 2.5], 'Amount  2.5 t', 'Amount Applied', true, earlier],
  [['Urea', 60, 'Amount'], 'Amount   kg', 'Amount Applied', false],
  [['Urea', 'Amount', 't', 'Potash', 1.5], 'Amount  1.5 t', 'Amount Applied', true],
  [['Urea', 'kg', 'Potash', 450], 'Amount  450 kg', 'Amount Applied', true, earlier],
  [['Urea', 60, 'Rate', 'Urea'], 'Rate 60', 'Rate Applied (kg/ha)', true],
  [['Urea', 60, 'Brew'], 'Rate', 'Rate Applied (litres/ha)', false],
  [['Brew', 480], 'Amount  480', 'Amount Applied (L)', true, earlier],
  [['Compost', 60], 'Rate 60', 'Rate Applied', true],
  [['Pond'], '', undefined, true],
  [['Pond', 'Urea', 60], 'Rate 60', 'Rate Applied (kg/ha)', true],
  [['Urea', 60, 'Pond'], '', undefined, true],
  [['Urea', 60, 'Pond', 'Urea'], '', undefined, false],
])('records %j as "%s"', (steps, recorded, field, canSave, before = []) => {
  expect(entered(steps, before)).toEqual({ field, recorded, canSave });
});

/** The product was measured in another unit when these were recorded, or the amount was entered in tonnes. */
it.each<[string, Step[], string, string]>([
  ['2.5 t of Brew', [], 'Amount  2.5 t', 'Amount Applied'],
  ['2.5 t of Brew', [3], 'Amount  3 t', 'Amount Applied'],
  ['2.5 t of Brew', ['Brew'], 'Amount', 'Amount Applied (L)'],
  ['2.5 t of Brew', ['Rate', 'Amount', 400], 'Amount  400', 'Amount Applied (L)'],
  ['2.5 t of Compost', [3], 'Amount  3 t', 'Amount Applied'],
  ['480 litres of Urea', [500], 'Amount  500', 'Amount Applied (L)'],
  ['480 litres of Urea', ['Urea'], 'Amount   t', 'Amount Applied'],
  ['480 litres of Urea', ['Compost'], 'Amount', 'Amount Applied (L)'],
])('%s keeps its unit until it is asked for anew: %j', (text, steps, recorded, field) => {
  const [, amount, unit, name] = /^(.+) (.+) of (.+)$/.exec(text)!;
  const amountUnit = unit === 'litres' ? null : unit;
  const stored = { recordingMethod: 'Amount', amountApplied: Number(amount), amountUnit };
  const told = entered(steps, earlier, { product: { externalGUID: name }, ...stored });
  expect(told).toMatchObject({ recorded, field });
});
