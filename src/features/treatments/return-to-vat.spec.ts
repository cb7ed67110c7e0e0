import { type AnimalTreatment } from '@/records/animal-treatment';
import { dose, halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import {
  getAnimalIdToEstimatedRtvMap,
  getEstimatedRTVDateMax,
  getWithholdingReadyToReturnTreatments,
} from './return-to-vat';

const now = nowIs('5 Jun 16:30');
const clearFrom = (cow: AnimalTreatment, others: readonly AnimalTreatment[] = []) =>
  halfDayText(getEstimatedRTVDateMax([cow], getAnimalIdToEstimatedRtvMap([cow, ...others], now)));

/** Three daily doses from 3 June AM, after which milk is withheld for five half-days. */
it.each<[string, Partial<AnimalTreatment>, string]>([
  [
    'planned',
    { treatmentStartDate: halfDay('4 Jun AM'), treatmentDoses: [dose('4 Jun AM'), dose('5 Jun AM')] },
    '8 Jun PM',
  ],
  ['due in this half-day', { treatmentStartDate: halfDay('5 Jun PM'), numberOfDoses: 1 }, '8 Jun AM'],
  ['late: it counts as given now', { treatmentDoses: [dose('3 Jun AM'), dose('4 Jun AM')] }, '8 Jun AM'],
  ['late, with later ones to come', { treatmentInterval: '72 hr' }, '11 Jun PM'],
  ['late, of a drug that nothing is withheld for', { milkingWithholdingPeriod: 0 }, '6 Jun AM'],
  ['not to come', { numberOfDoses: 1, treatmentDoses: [dose('3 Jun AM')] }, '5 Jun PM'],
  [
    'not recorded, though treatment has ended',
    { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') },
    '5 Jun PM',
  ],
])('counts a cow’s return from a dose that is %s', (_, but, date) => {
  expect(clearFrom(treated('7', but))).toBe(date);
});

const named = (
  animalCode: string | null,
  birthId: string | null = null,
  but: Partial<AnimalTreatment> = {},
) =>
  treated('', {
    ...but,
    externalGUID: crypto.randomUUID(),
    animalKestrow: { farm: { idFarmLogical: 100 }, animal: { animalCode, birthId } },
  });
const ended = { status: 'Completed' };

it.each<[string, AnimalTreatment, AnimalTreatment[], boolean]>([
  ['"042" withholds 42', named('042'), [named('42')], true],
  ['19-123 withholds 19-0123', named(null, 'ABCD-19-123'), [named(null, 'ABCD-19-0123')], true],
  ['402 is another cow than 42', named('402'), [named('42')], false],
  [
    'a birth id is hers when an ended record names both',
    named('42'),
    [named('42', 'A-19-1', ended), named(null, 'A-19-1')],
    true,
  ],
  [
    'a cow got another number',
    named('42'),
    [named('042', 'A-19-1', ended), named('7', 'A-19-1', ended), named('7')],
    true,
  ],
  ['nobody has named both', named('42'), [named(null, 'A-19-1')], false],
  ['records without a cow have nothing in common', named(null), [named('', '')], false],
])('knows a cow by each of her names: %s', (_, { animalKestrow, externalGUID }, others, isWithheld) => {
  const clear = { status: 'Withholding', lastTreatmentDate: halfDay('1 Jun AM') };
  const withheld = treated('', { ...clear, animalKestrow, externalGUID });
  const ready = getWithholdingReadyToReturnTreatments([withheld, ...others], now);
  expect(ready.includes(withheld)).toBe(!isWithheld);
});
