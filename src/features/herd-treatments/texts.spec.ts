import { migrateObject } from '@/records/data-migration';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';
import { kindOf } from '@/records/record-lists';
import { dose, drenched, halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import { withholdingSummary } from './milk-withholding';
import {
  doseState,
  getTreatmentIntervalLabel,
  meatWithholdingText,
  milkingFrequencyText,
  getFormattedMilkWithholdingPeriod,
  getDosage,
} from './texts';

describe('What a list says of the next dose', () => {
  it.each([
    ['3 Jun PM', '3 Jun 11:59', 'Due PM'],
    ['3 Jun PM', '3 Jun 23:59', 'Due PM'],
    ['3 Jun PM', '4 Jun 00:00', 'Dose Overdue'],
    ['3 Jun AM', '3 Jun 12:00', 'Dose Overdue'],
    ['4 Jun AM', '3 Jun 12:00', 'Due Tomorrow AM'],
    ['7 Apr PM', '6 Apr 09:00', 'Due Tomorrow PM'],
    ['5 Jun PM', '3 Jun 12:00', 'Due Wed 5 Jun 2024 PM'],
  ])('planned for %s, on %s: %s', (planned, now, text) => {
    const state = doseState(treated('1', { treatmentStartDate: halfDay(planned) }), nowIs(now));
    expect(typeof state === 'string' ? state : state.text).toBe(text);
  });

  it('is that there is none, once all are given', () => {
    const course = treated('1', { numberOfDoses: 1, treatmentDoses: [dose('3 Jun AM')] });
    expect(doseState(course, nowIs('9 Jun 12:00'))).toBe('All Doses Given');
  });
});

it.each([
  ['cow', 'animalTreatments', treated('7')],
  ['mob', 'drenchTreatments', drenched('Colts')],
] as const)(
  'counts a period of a %s without a unit as the longest that it can mean, and says so',
  (_, list, one) => {
    const stored = { ...one, milkingWithholdingType: undefined };
    const shown = migrateObject(structuredClone(stored), kindOf(list));
    const clear = [stored, shown].map((treatment) => halfDayText(getEstimatedRTVDate(treatment)));
    expect(clear).toEqual(['10 Jun AM', '10 Jun AM']);
    expect([withholdingSummary(shown), milkingFrequencyText(shown)]).toEqual([
      '4 Milkings (OAD)',
      'Once a Day',
    ]);
  },
);

it('speaks of one and of several', () => {
  const words = ['Tube(s)', 'bag', 'ml', 'drops', undefined].map((unit) => [
    getDosage({ treatmentAmountType: unit, amountPerDose: 1 }),
    getDosage({ treatmentAmountType: unit, amountPerDose: 2 }),
  ]);
  expect(words).toEqual([
    ['tube', 'tubes'],
    ['bag', 'bags'],
    ['ml', 'ml'],
    ['unit', 'units'],
    ['unit', 'units'],
  ]);
  expect(getDosage({})).toBe('');
  expect([getTreatmentIntervalLabel('48 hr'), getTreatmentIntervalLabel(null)]).toEqual(['48 Hours', '']);
  const periods = [0, 1, 4].map((period) =>
    getFormattedMilkWithholdingPeriod({ ...treated('1'), milkingWithholdingPeriod: period }),
  );
  expect(periods).toEqual(['None', '1 Milking', '4 Milkings']);
  const days = [null, 0, 1, 5].map((period) =>
    meatWithholdingText({ ...treated('1'), meatWithholdingPeriod: period }),
  );
  expect(days).toEqual(['None', 'None', '1 Day', '5 Days']);
});
