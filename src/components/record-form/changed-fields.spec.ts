import { type Dependents } from '@/records/merge/merging';

import { changedFields } from './changed-fields';

interface Drench {
  mobName: string;
  notes: string | null;
  drug: { name: string };
  otherDrugDetail: string;
  amountPerDose: number;
  milkingWithholdingPeriod: number;
  milkingWithholdingType: string;
  method: string;
}

const opened: Partial<Drench> = {
  ...{ mobName: 'Heifers', notes: null, drug: { name: 'Yomec' }, amountPerDose: 40 },
  ...{ milkingWithholdingPeriod: 4, milkingWithholdingType: 'Days', method: 'Oral' },
};
const asked = [...(Object.keys(opened) as (keyof Drench)[]), 'otherDrugDetail'] as const;
const drug = ['drug', 'otherDrugDetail', 'amountPerDose'] as const;
const withholding = ['milkingWithholdingPeriod', 'milkingWithholdingType'] as const;
const dependents: readonly Dependents<keyof Drench>[] = [[['drug'], [...withholding, 'method']]];

it.each<[string, Partial<Drench>, readonly (keyof Drench)[], Partial<Drench>?]>([
  ['nothing', { notes: '', drug: { name: 'Yomec' } }, []],
  ['what was changed', { mobName: 'Cows' }, ['mobName']],
  ['what was emptied', { mobName: undefined, method: '' }, ['mobName', 'method']],
  ['a period with its unit', { milkingWithholdingType: 'Hours' }, withholding],
  [
    'a drug with all that is planned with it',
    { drug: { name: 'Zolvex' } },
    [...drug, ...withholding, 'method'],
  ],
  ['an amount with its drug', { amountPerDose: 50 }, drug],
  [
    'an amount with the plan where somebody has put another drug in the place of its own',
    { amountPerDose: 50 },
    [...drug, ...withholding, 'method'],
    { drug: { name: 'Zolvex' }, milkingWithholdingPeriod: 0 },
  ],
])('writes %s', (_, answered, written, stored = {}) => {
  const versions = [opened, { ...opened, ...stored }] as const;
  const fields = changedFields(asked, { ...opened, ...answered }, versions, dependents);
  expect(fields.toSorted()).toEqual(written.toSorted());
});
