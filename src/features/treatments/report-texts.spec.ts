import { monthOf } from '@/core/dates/time';
import { halfDay, treated } from '@/testing/treatments';

import { getDaysOutOfVatForMonth, isTreatmentOutOfVatDuringMonth } from './out-of-vat';
import {
  getFormattedAreasAffectedFirstLine,
  getFormattedAreasAffectedSecondLine,
  getFormattedDoseDescription,
  formatOutcomeDate,
  getFormattedEstDaysOutOfVatDateSpan,
  getFormattedEstDaysOutOfVatForMonth,
  getFormattedTreatmentDateSpan,
} from './report-texts';

it.each([
  [{}, 'Mon 3 Jun AM - Wed 5 Jun AM Est.'],
  [{ lastTreatmentDate: halfDay('4 Jun PM') }, 'Mon 3 Jun AM - Tue 4 Jun PM'],
  [{ status: 'Culled', otherOutcomeDate: halfDay('5 Jun AM') }, 'Culled: Wed 5 Jun'],
  [
    { status: 'Other', otherOutcomeDetail: 'House cow', otherOutcomeDate: halfDay('5 Jun AM') },
    'House cow: Wed 5 Jun',
  ],
])('says in a report when a cow was treated: %o', (but, span) => {
  expect(getFormattedTreatmentDateSpan(treated('7', but))).toBe(span);
});

it.each<[object, string]>([
  [{}, '3 × 2 tubes Orbacef'],
  [{ numberOfDoses: null }, '2 tubes Orbacef'],
  [{ amountPerDose: null }, '3 × Orbacef'],
])('says with what, leaving out what is missing: %j', (but, text) => {
  expect(getFormattedDoseDescription(treated('7', but))).toBe(text);
});

it('says where, and what became of her', () => {
  const { affectedAreas } = treated('7', { affectedAreas: ['Left Front', 'Left Back', 'Right Front'] });
  const areaLines = [getFormattedAreasAffectedFirstLine, getFormattedAreasAffectedSecondLine];
  expect(areaLines.map((line) => line({ affectedAreas }))).toEqual(['LF, LB', 'RF']);
  expect(areaLines.map((line) => line({ affectedAreas: [] }))).toEqual(['', '']);
  expect(
    formatOutcomeDate(treated('7', { outcome: 'Treatment Added', outcomeDate: halfDay('1 Jun AM') })),
  ).toBe('Mon 3 Jun');
});

it('counts days out of the vat in half-days, each in its month', () => {
  const [may, june, july] = ['1 May AM', '1 Jun AM', '1 Jul AM'].map((day) => monthOf(halfDay(day)));
  const long = treated('7', {
    treatmentStartDate: halfDay('31 May PM'),
    lastTreatmentDate: halfDay('31 May PM'),
  });
  expect([may, june, july].map((month) => getDaysOutOfVatForMonth(long, month))).toEqual([0.5, 2, 0]);
  expect([may, june, july].map((month) => isTreatmentOutOfVatDuringMonth(long, month))).toEqual([
    true,
    true,
    false,
  ]);
  expect(getFormattedEstDaysOutOfVatForMonth(long, may)).toBe('Est. Days Out of Vat (May): 0.5');
  expect(getFormattedEstDaysOutOfVatDateSpan(long)).toBe('Fri 31 May PM - Mon 3 Jun AM');

  const none = { ...long, milkingWithholdingPeriod: 0 };
  expect([getDaysOutOfVatForMonth(none, may), isTreatmentOutOfVatDuringMonth(none, may)]).toEqual([0, false]);
});
