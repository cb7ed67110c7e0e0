import { dose, drenched, driedOff, halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import { addHalfDays, type HalfDay, nowAt } from '@/core/dates/time';
import { type AnimalTreatment, treatmentKind } from '@/records/animal-treatment';
import { getAnimalIdToEstimatedRtvMap, getEstimatedRTVDateMax, type VatTreatment } from './return-to-vat';
import { stageOf } from './stages';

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
  ['late, with later ones to come', { treatmentInterval: '72 hr' }, '14 Jun AM'],
  [
    'late, of a drug that nothing is withheld for',
    { numberOfDoses: 1, milkingWithholdingPeriod: 0 },
    '6 Jun AM',
  ],
  [
    'planned by an import, where nobody can record it',
    { externalProvider: 'MINDA Live', treatmentStartDate: halfDay('1 Jun AM') },
    '5 Jun PM',
  ],
  [
    'the last of an import that names no period',
    {
      externalProvider: 'MINDA Live',
      treatmentStartDate: halfDay('1 Jun AM'),
      numberOfDoses: 1,
      milkingWithholdingPeriod: null,
    },
    '6 Jun AM',
  ],
  [
    'the last of an import that names no period, and has ended',
    {
      externalProvider: 'MINDA Live',
      lastTreatmentDate: halfDay('1 Jun AM'),
      status: 'Withholding',
      milkingWithholdingPeriod: null,
    },
    '6 Jun AM',
  ],
  [
    'the last of a treatment that has lost its period',
    { lastTreatmentDate: halfDay('1 Jun AM'), milkingWithholdingPeriod: undefined },
    '6 Jun AM',
  ],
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
  const dates = getAnimalIdToEstimatedRtvMap([withheld, ...others], now);
  expect(stageOf(withheld, now, dates)).toBe(isWithheld ? 'withheld' : 'ready to return');
});

it('keeps a treatment at hand until her meat is clear, also when its start was corrected since', () => {
  const { halfDay: today } = nowAt(Date.now());
  const corrected = (start: number) =>
    treated('7', {
      status: 'Completed',
      returnedToVATDate: addHalfDays(today, -20),
      treatmentStartDate: addHalfDays(today, start),
      numberOfDoses: 1,
      meatWithholdingPeriod: 7,
    });
  const isSettled = (start: number) => treatmentKind.settling!.isSettled(corrected(start));
  expect([-20, -16, -14, -2].map(isSettled)).toEqual([true, true, false, false]);
});

describe('Ready to go back to the vat', () => {
  const clear = {
    status: 'Withholding',
    treatmentStartDate: halfDay('1 Jun AM'),
    lastTreatmentDate: halfDay('1 Jun AM'),
  };
  const animals = [{ animalCode: 6 }, { animalCode: '007' }];
  const running = { status: 'Withholding', lastTreatmentDate: halfDay('4 Jun AM'), animals };
  const late = { treatmentStartDate: halfDay('1 May AM'), animals };
  const planned = { treatmentStartDate: halfDay('6 Jun AM'), animals };
  const undated = { treatmentStartDate: NaN as HalfDay, animals };
  const treatmentDoses = [dose('4 Jun AM')];
  const again = (but: Partial<AnimalTreatment>) => treated('7', { externalGUID: 'other', ...but });
  const isReady = (treatment: VatTreatment, other: VatTreatment) => {
    const dates = getAnimalIdToEstimatedRtvMap([treatment, other], now);
    return stageOf(treatment, now, dates) === 'ready to return';
  };

  it.each<[string, boolean, VatTreatment]>([
    ['a drench that names her is running', false, drenched('Colts', running)],
    ['she was dried off with others', false, driedOff('Herd', running)],
    [
      'that drench was marked as clear too early',
      false,
      drenched('Colts', { ...running, status: 'Completed' }),
    ],
    ['its date has come, though nobody marks it as clear', true, drenched('Colts', { ...clear, animals })],
    ['it is late', false, drenched('Colts', late)],
    ['drying off is late', false, driedOff('Herd', late)],
    ['nobody knows when she was drenched', false, drenched('Colts', undated)],
    ['it is late, but withholds no milk', true, drenched('Colts', { ...late, milkingWithholdingPeriod: 0 })],
    ['it begins tomorrow', true, drenched('Colts', planned)],
    ['it has begun too early', false, drenched('Colts', { ...planned, treatmentDoses: [dose('5 Jun AM')] })],
    ['she is to be treated again tomorrow', true, again(planned)],
    ['that treatment has begun too early', false, again({ ...planned, treatmentDoses: [dose('5 Jun AM')] })],
    ['she was dried off after another treatment', false, again({ status: 'Dried Off', treatmentDoses })],
    ['she has recovered after it', false, again({ status: 'Other', treatmentDoses })],
    [
      'she got it, though no dose was recorded',
      false,
      again({ status: 'Dried Off', lastTreatmentDate: halfDay('4 Jun AM') }),
    ],
    ['she never got that drug', true, again({ status: 'Other' })],
    ['that treatment was imported', false, again({ status: 'Other', externalProvider: 'MINDA Live' })],
    [
      'nothing is withheld for it',
      true,
      again({ status: 'Other', treatmentDoses, milkingWithholdingPeriod: 0 }),
    ],
    ['mob "7" is withheld, which does not name her', true, drenched('7', { ...running, animals: [] })],
  ])('is cow 7 while %s: %s', (_, ready, other) => {
    expect(isReady(treated('7', clear), other)).toBe(ready);
  });

  it.each<[string, boolean, VatTreatment]>([
    ['the second drench is running', false, drenched('colts ', running)],
    ['they were dried off', false, driedOff('Colts', running)],
    ['the second drench is late', false, drenched('Colts', late)],
    ['nobody knows when that was', false, drenched('Colts', undated)],
    ['the second begins tomorrow', true, drenched('Colts', planned)],
    ['another mob is withheld', true, drenched('Bulls', running)],
    ['one of them is withheld', true, treated('7', running)],
  ])('is a mob while %s: %s', (_, ready, other) => {
    const first = { ...clear, externalGUID: 'first', animals };
    expect(isReady(drenched('Colts', first), other)).toBe(ready);
    expect(isReady(driedOff('Colts', first), other)).toBe(ready);
  });

  it('is no mob that is withheld under the same name, as another phone has written it', () => {
    const first = drenched("Sam's colts", { ...clear, externalGUID: 'first' });
    for (const name of ["sam's colts ", 'Sam’s colts', "Sam's  colts"]) {
      expect(isReady(first, drenched(name, running)), name).toBe(false);
    }
  });

  it.each([
    ['Herd 1', 'Herd1', false],
    ['7 A', '07a', false],
    ['Block 1 2', 'Block 12', true],
  ])('is mob "%s" while "%s" is withheld: %s', (mob, other, ready) => {
    expect(isReady(drenched(mob, clear), drenched(other, running))).toBe(ready);
  });
});
