import { withholdingSummary } from './milk-withholding';

const withheld = (period?: number | null, type?: string, frequency?: string, extension?: string) => ({
  milkingWithholdingPeriod: period,
  milkingWithholdingType: type,
  milkingFrequency: frequency,
  extendWhpBy24Hrs: extension,
});

it.each<[Parameters<typeof withheld>, string]>([
  [[1, 'Milkings', 'Twice Daily'], '1 Milking (TAD)'],
  [[4, 'Milkings', 'Once Daily', 'No'], '4 Milkings (OAD)'],
  [[3, 'Days'], '3 Days'],
  [[1, 'Hours'], '1 Hour'],
  [[36, 'Hours', undefined, 'Yes'], '36 Hours + Ext. 24 Hrs'],
  [[0, 'Days', undefined, 'Yes'], 'None'],
  [[null, 'Days'], ''],
  [[4, 'Milkings'], '4 Milkings'],
])('says of %j: %s', (values, text) => {
  expect(withholdingSummary(withheld(...values))).toBe(text);
});
