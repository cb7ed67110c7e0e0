import { FertiliserApplication } from '@/records/fertiliser-application';
import { type FertiliserProduct } from '@/records/products';
import { product } from '@/testing/land';

import {
  amountFieldOf,
  isSpreadComplete,
  recordedOf,
  withAmount,
  withFertiliser,
  withRecordingMethod,
} from './application-entry';

const products = {
  Urea: product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha' }),
  Brew: product<FertiliserProduct>('Brew', { rateUnit: 'litres/ha' }),
  Compost: product<FertiliserProduct>('Compost'),
  Pond: product<FertiliserProduct>('Pond', { subType: 'Effluent', rateUnit: 'litres/ha' }),
};
const inTonnes = { recordingMethod: 'Amount', amountUnit: 't', lastUpdatedDate: 9 };
const earlier = [{ lastUpdatedDate: 3 }, inTonnes].map((but) =>
  Object.assign(new FertiliserApplication(100), but),
);

type Step = keyof typeof products | 'Rate' | 'Amount' | number;

/** A person chooses a product, then the way of recording, or types a number. */
function entered(steps: readonly Step[], before: readonly FertiliserApplication[]) {
  let answers: Partial<FertiliserApplication> = {};
  let chosen: FertiliserProduct | undefined;
  for (const step of steps) {
    if (typeof step === 'number') answers = { ...answers, ...withAmount(answers, step) };
    else if (step === 'Rate' || step === 'Amount')
      answers = { ...answers, ...withRecordingMethod(answers, step) };
    else {
      chosen = products[step];
      answers = { ...answers, ...withFertiliser(answers, chosen, before) };
    }
  }
  const recorded = recordedOf(answers, chosen);
  const { recordingMethod, rateApplied, amountApplied, amountUnit } = recorded;
  return {
    field: amountFieldOf(answers, chosen)?.label,
    recorded: [recordingMethod, rateApplied, amountApplied, amountUnit].join(' ').trim(),
    canSave: isSpreadComplete(recorded, chosen),
  };
}

it.each<[Step[], string, string | undefined, boolean, FertiliserApplication[]?]>([
  [['Urea'], 'Rate', 'Rate Applied (kg/ha)', false],
  [['Urea', 60], 'Rate 60', 'Rate Applied (kg/ha)', true],
  [['Urea', 2.5], 'Amount  2.5 t', 'Amount Applied', true, earlier],
  [['Urea', 60, 'Amount'], 'Amount   kg', 'Amount Applied', false],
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
