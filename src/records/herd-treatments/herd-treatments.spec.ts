import { addHalfDays, type HalfDay } from '@/core/dates/time';
import { dose, drenched, driedOff, halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import {
  getSortedActiveDoses,
  isAllDosesGiven,
  getNextDoseLabel,
  getNextPlannedDoseDate,
  getPlannedDoseDate,
  lastGiven,
} from './doses';
import { correctTreatment, endWithLastDose } from './stages';
import {
  earliestEndOfTreatment,
  endOfTreatment,
  getEstimatedRTVDate,
  getMeatWithholdingClearByDate,
} from './withholding';

// In 2024 the farm's clock went back on 7 April at 03:00 and forward on 29 September at 02:00.
describe('Planned doses', () => {
  it.each([
    ['3 Jun PM', '12 hr', ['3 Jun PM', '4 Jun AM', '4 Jun PM']],
    ['3 Jun PM', '24 hr', ['3 Jun PM', '4 Jun PM', '5 Jun PM']],
    ['3 Jun AM', '48 hr', ['3 Jun AM', '5 Jun AM', '7 Jun AM']],
    ['3 Jun AM', '72 hr', ['3 Jun AM', '6 Jun AM', '9 Jun AM']],
    ['6 Apr PM', '12 hr', ['6 Apr PM', '7 Apr AM', '7 Apr PM']],
    ['28 Sep PM', '24 hr', ['28 Sep PM', '29 Sep PM', '30 Sep PM']],
    ['3 Jun AM', null, ['3 Jun AM', '4 Jun AM', '5 Jun AM']],
  ])('from %s every %s', (start, treatmentInterval, planned) => {
    const course = treated('1', { treatmentStartDate: halfDay(start), treatmentInterval });
    expect([0, 1, 2].map((dose) => halfDayText(getPlannedDoseDate(course, dose)))).toEqual(planned);
  });

  it('go on in the same steps when one more is given', () => {
    expect(halfDayText(getPlannedDoseDate(treated('1'), 3))).toBe('6 Jun AM');
  });

  it('come in the order in which they were given, without those that were taken back', () => {
    const course = treated('1', {
      treatmentDoses: [
        dose('4 Jun PM', { lastChanged: 1, notes: 'third' }),
        dose('4 Jun PM', { lastChanged: 0, notes: 'second' }),
        dose('3 Jun PM', { active: false }),
        dose('3 Jun AM', { notes: 'first' }),
      ],
    });
    expect(getSortedActiveDoses(course).map(({ notes }) => notes)).toEqual(['first', 'second', 'third']);
  });
});

/** Of three daily doses from Monday 3 June AM, after which milk is withheld for five half-days and meat for three. */
describe.each([
  ['cow', treated('7', { meatWithholdingPeriod: 1 })],
  ['mob', drenched('Colts', { meatWithholdingPeriod: 1 })],
])('The plan of a %s follows the doses that were given', (_, planned) => {
  it.each([
    ['on time', '3 Jun AM, 4 Jun AM', '4 Jun 16:30', '3rd Dose 5 Jun AM', '5 Jun AM'],
    ['a day late', '3 Jun AM, 5 Jun AM', '5 Jun 08:00', '3rd Dose 6 Jun AM', '6 Jun AM'],
    ['half a day late', '3 Jun PM', '3 Jun 16:30', '2nd Dose 4 Jun PM', '5 Jun PM'],
    ['half a day early', '3 Jun AM, 3 Jun PM', '3 Jun 16:30', '3rd Dose 5 Jun AM', '5 Jun AM'],
    ['twice in a half-day', '3 Jun AM, 3 Jun AM', '3 Jun 08:00', '2nd Dose 4 Jun AM', '5 Jun AM'],
    ['not yet, though late', '', '5 Jun 16:30', '1st Dose 3 Jun AM', '7 Jun PM'],
    ['once, and none since', '3 Jun AM', '6 Jun 08:00', '2nd Dose 4 Jun AM', '7 Jun AM'],
    ['every other day, late', '4 Jun PM', '5 Jun 08:00', '2nd Dose 6 Jun PM', '8 Jun PM', '48 hr'],
    ['who knows how often', '4 Jun PM', '5 Jun 08:00', '2nd Dose 5 Jun PM', '6 Jun PM', null],
    ['all, and late', '3 Jun AM, 5 Jun AM, 6 Jun PM', '9 Jun 08:00', 'none', '6 Jun PM'],
    ['all, and early', '3 Jun AM, 3 Jun PM, 4 Jun AM', '4 Jun 08:00', 'none', '4 Jun AM'],
  ])('%s', (_, given, at, next, end, treatmentInterval: string | null = '24 hr') => {
    const now = nowIs(at);
    const treatmentDoses = given ? given.split(', ').map((date) => dose(date)) : [];
    const course = { ...planned, treatmentInterval, treatmentDoses };
    const due = `${getNextDoseLabel(course)} ${halfDayText(getNextPlannedDoseDate(course))}`;
    expect(isAllDosesGiven(course) ? 'none' : due).toBe(next);
    const dates = [endOfTreatment, getEstimatedRTVDate, getMeatWithholdingClearByDate];
    const ended = halfDay(end);
    expect(dates.map((date) => halfDayText(date(course, now)))).toEqual(
      [0, 5, 3].map((later) => halfDayText(addHalfDays(ended, later))),
    );
  });

  it('and one without a date counts, though nothing is reckoned from it', () => {
    const undated = { ...dose('4 Jun AM'), administeredDate: undefined as unknown as HalfDay };
    const course = { ...planned, treatmentDoses: [undated] };
    expect(getNextDoseLabel(course)).toBe('2nd Dose');
    expect(halfDayText(endOfTreatment(course))).toBe('5 Jun AM');
  });

  it('but no dose is late where two versions are merged, nor once treatment has ended', () => {
    expect(halfDayText(endOfTreatment(planned))).toBe('5 Jun AM');
    expect(halfDayText(endOfTreatment({ ...planned, status: 'Sold' }, nowIs('9 Jun 08:00')))).toBe(
      '5 Jun AM',
    );
  });
});

/** Three daily doses, of which some are dated a week before the start: it was typed wrong, and corrected to 10 June. */
describe.each([
  ['cow', treated('7')],
  ['mob', drenched('Colts')],
])('After the start of a %s was corrected, the last dose counts in its turn', (_, planned) => {
  it.each([
    ['all were recorded', '3 Jun AM, 4 Jun AM, 5 Jun AM', undefined, '12 Jun AM'],
    ['they were completed, too', '3 Jun AM, 4 Jun AM, 5 Jun AM', '5 Jun AM', '12 Jun AM'],
    ['none was recorded, but they were completed', '', '5 Jun AM', '12 Jun AM'],
    ['one was recorded, and they were completed', '3 Jun AM', '5 Jun AM', '12 Jun AM'],
    ['it ended with the second', '3 Jun AM, 4 Jun AM', '4 Jun AM', '11 Jun AM'],
    ['the third was given since', '3 Jun AM, 4 Jun AM, 13 Jun PM', undefined, '13 Jun PM'],
    ['it was completed since', '', '10 Jun PM', '10 Jun PM'],
  ])('%s', (_, given, end, last) => {
    const treatment = {
      ...planned,
      treatmentStartDate: halfDay('10 Jun AM'),
      treatmentDoses: given ? given.split(', ').map((date) => dose(date)) : [],
      ...(end && { status: 'Withholding', lastTreatmentDate: halfDay(end) }),
      meatWithholdingPeriod: 2,
    };
    const dates = [lastGiven, getEstimatedRTVDate, getMeatWithholdingClearByDate];
    const expected = [0, 5, 5].map((later) => halfDayText(addHalfDays(halfDay(last), later)));
    expect(dates.map((date) => halfDayText(date(treatment)))).toEqual(expected);
  });

  it('another drug has ended it, and the plan is corrected, too', () => {
    const treatment = {
      ...planned,
      treatmentStartDate: halfDay('10 Jun AM'),
      treatmentInterval: '72 hr',
      treatmentDoses: [dose('3 Jun AM'), dose('11 Jun AM')],
    };
    endWithLastDose(treatment);
    expect([treatment.lastTreatmentDate, lastGiven(treatment)].map(halfDayText)).toEqual([
      '11 Jun AM',
      '13 Jun AM',
    ]);
    correctTreatment(treatment, { treatmentInterval: '12 hr' });
    expect(halfDayText(lastGiven(treatment))).toBe('11 Jun AM');
  });
});

it('Milk of cows that were dried off counts from a start that was corrected since', () => {
  const ended = { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') };
  const mob = driedOff('Herd', { ...ended, treatmentStartDate: halfDay('10 Jun AM') });
  expect(halfDayText(getEstimatedRTVDate(mob))).toBe('14 Jun PM');
});

/** Each after a last dose on Monday 3 June AM. */
describe('Milk may go back into the vat', () => {
  const withheld = (period: number | undefined, type?: string, frequency?: string, extend = 'No') =>
    treated('1', {
      lastTreatmentDate: halfDay('3 Jun AM'),
      milkingWithholdingPeriod: period,
      milkingWithholdingType: type,
      milkingFrequency: frequency,
      extendWhpBy24Hrs: extend as 'Yes' | 'No',
    });

  it.each([
    ['3 days', withheld(3, 'Days'), '6 Jun PM'],
    ['3 days, extended', withheld(3, 'Days', undefined, 'Yes'), '7 Jun PM'],
    ['1 day', withheld(1, 'Days'), '4 Jun PM'],
    ['6 milkings, twice a day', withheld(6, 'Milkings', 'Twice Daily'), '6 Jun PM'],
    ['1 milking, twice a day', withheld(1, 'Milkings', 'Twice Daily'), '4 Jun AM'],
    ['1 milking, once a day', withheld(1, 'Milkings', 'Once Daily'), '5 Jun AM'],
    ['12 hours', withheld(12, 'Hours'), '4 Jun AM'],
    ['13 hours', withheld(13, 'Hours'), '4 Jun PM'],
    ['24 hours', withheld(24, 'Hours'), '4 Jun PM'],
    ['36 hours', withheld(36, 'Hours'), '5 Jun AM'],
    ['nothing to withhold, though extended', withheld(0, 'Days', undefined, 'Yes'), '3 Jun AM'],
    ['no period', withheld(undefined, 'Days', undefined, 'Yes'), '3 Jun AM'],
    ['an unknown frequency, as once a day', withheld(2, 'Milkings', 'Thrice'), '6 Jun AM'],
    ['an unknown unit, as milkings once a day', withheld(2, 'Moons'), '6 Jun AM'],
  ])('after %s', (_, course, clear) => {
    expect(halfDayText(getEstimatedRTVDate(course))).toBe(clear);
  });

  it.each([
    ['6 Apr AM', '7 Apr PM'],
    ['6 Apr PM', '8 Apr AM'],
    ['28 Sep PM', '30 Sep AM'],
  ])('after a day from %s, when the clock is changed', (last, clear) => {
    const course = treated('1', {
      lastTreatmentDate: halfDay(last),
      milkingWithholdingPeriod: 1,
      milkingWithholdingType: 'Days',
    });
    expect(halfDayText(getEstimatedRTVDate(course))).toBe(clear);
  });

  it('counted from the last planned dose, or from a later one that was given', () => {
    expect(halfDayText(getEstimatedRTVDate(treated('1')))).toBe('7 Jun PM');
    const late = treated('1', { treatmentDoses: [dose('3 Jun AM'), dose('6 Jun PM')] });
    expect(halfDayText(getEstimatedRTVDate(late))).toBe('10 Jun AM');
    expect(halfDayText(earliestEndOfTreatment(late))).toBe('6 Jun PM');
    expect(halfDayText(earliestEndOfTreatment(treated('1')))).toBe('3 Jun AM');
  });

  it('counted from the plan or the recorded end, whichever is later, once treatment goes on', () => {
    const goesOn = (lastTreatmentDate: string, numberOfDoses: number) =>
      treated('1', { status: 'Treating', lastTreatmentDate: halfDay(lastTreatmentDate), numberOfDoses });
    expect(halfDayText(getEstimatedRTVDate(goesOn('4 Jun AM', 5)))).toBe('9 Jun PM');
    expect(halfDayText(getEstimatedRTVDate(goesOn('10 Jun AM', 4)))).toBe('12 Jun PM');
  });

  it('counted from a dose that is later than the recorded end', () => {
    const ended = treated('1', { lastTreatmentDate: halfDay('3 Jun AM') });
    const treatmentDoses = [dose('3 Jun PM')];
    expect(halfDayText(getEstimatedRTVDate({ ...ended, treatmentDoses }))).toBe('6 Jun AM');
  });
});

it.each([
  [10, '13 Jun PM'],
  [0, '3 Jun AM'],
  [null, '3 Jun AM'],
])('meat is clear %s days after the last dose', (meatWithholdingPeriod, clear) => {
  const course = treated('1', { lastTreatmentDate: halfDay('3 Jun AM'), meatWithholdingPeriod });
  expect(halfDayText(getMeatWithholdingClearByDate(course))).toBe(clear);
});

it('counts the doses of an import as given for her meat, too', () => {
  const course = treated('1', { externalProvider: 'MINDA Live', meatWithholdingPeriod: 10 });
  expect(halfDayText(getMeatWithholdingClearByDate(course, nowIs('20 Jun 08:00')))).toBe('15 Jun PM');
});
