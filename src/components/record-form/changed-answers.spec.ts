import { changedAnswers, type Together } from './changed-answers';

interface Spray {
  by: string;
  notes: string | null;
  weed: { name: string };
  period: number;
  unit: string;
  rate: number;
}

const opened: Partial<Spray> = { by: 'Sam', weed: { name: 'Dock' }, period: 4, unit: 'Days', rate: 2 };
const together: readonly Together<Spray>[] = [[['period', 'unit']], [['weed'], ['rate']]];

it.each<[string, Partial<Spray>, Partial<Spray>]>([
  ['nothing', { notes: '', weed: { name: 'Dock' } }, {}],
  ['what was changed', { by: 'Kim' }, { by: 'Kim' }],
  ['what was emptied', { by: undefined, rate: 0 }, { by: undefined, rate: 0 }],
  ['a period with its unit', { unit: 'Hours' }, { period: 4, unit: 'Hours' }],
  ['all that hangs on it', { weed: { name: 'Gorse' } }, { weed: { name: 'Gorse' }, rate: 2 }],
  ['not what it hangs on', { rate: 3 }, { rate: 3 }],
])('writes %s', (_, answered, written) => {
  expect(changedAnswers(opened, { ...opened, ...answered }, together)).toEqual(written);
});
