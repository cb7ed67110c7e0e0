import { type Day, nowAt } from '@/core/dates/time';
import { type ExtendedMilkCoolingCheck, ExtendedMilkCoolingVat } from '@/records/mhc-month-data';
import { farmTime } from '@/testing/farm-time';

import {
  latestTime,
  type Milking,
  withAnotherVat,
  withDuration,
  withMilking,
  withoutLastVat,
} from './extended-milk-cooling';

const empty: ExtendedMilkCoolingCheck = {
  '@c': '.ExtendedMilkCoolingCheck',
  type: 'EXTENDED_MILK_COOLING',
  status: 'INCOMPLETE',
  milkingTime: '',
  vats: [new ExtendedMilkCoolingVat(1)],
};
const readings = { startTime: 2, endTime: 1, lastCupsOffTemp: '9', lastReadingTemp: 0 };
const measured = (check: ExtendedMilkCoolingCheck, ...milkings: [vat: number, milking: Milking][]) =>
  milkings.reduce((after, [vat, milking]) => withMilking(after, vat, milking, readings), check);

it.each([
  [{}, 'COMPLETE'],
  [{ lastCupsOffTemp: ' ' }, 'INCOMPLETE'],
  [{ endTime: undefined }, 'INCOMPLETE'],
  [{ milkInVat: true }, 'INCOMPLETE'],
  [{ milkInVat: true, milkInVatTemp: '4.5' }, 'COMPLETE'],
  [{ milkInVat: false, milkInVatTemp: null }, 'COMPLETE'],
])('a milking with %o besides all else is %s', (but, status) => {
  const { milking1 } = withMilking(empty, 1, 'milking1', { ...readings, ...but }).vats[0];
  expect(milking1).toMatchObject({ milkInVat: false, ...but, status });
});

it('is complete when both milkings of each vat are', () => {
  const half = measured(empty, [1, 'milking1']);
  expect(half).toMatchObject({ status: 'INCOMPLETE', milkingTime: '<4hr' });
  const whole = measured({ ...half, milkingTime: '>4hr' }, [1, 'milking2']);
  expect(whole).toMatchObject({ status: 'COMPLETE', milkingTime: '>4hr', vats: [{ status: 'COMPLETE' }] });

  const more = withAnotherVat(whole);
  expect(more).toMatchObject({ status: 'INCOMPLETE', vats: [{}, { vatNumber: 2, status: 'INCOMPLETE' }] });
  expect(withoutLastVat(more)).toEqual(whole);
  expect(measured(more, [2, 'milking1'], [2, 'milking2']).status).toBe('COMPLETE');
});

it('asks anew for the last readings once milking takes another time', () => {
  const whole = measured(withAnotherVat(empty), [1, 'milking1'], [1, 'milking2'], [2, 'milking1']);
  const { milking2: untouched } = whole.vats[1];
  const open = { ...readings, milkInVat: false, lastReadingTemp: '', status: 'INCOMPLETE' };
  expect(withDuration(whole, '>4hr')).toMatchObject({
    milkingTime: '>4hr',
    status: 'INCOMPLETE',
    vats: [
      { status: 'INCOMPLETE', milking1: open, milking2: open },
      { milking1: open, milking2: untouched },
    ],
  });
});

it.each([
  ['2026-10-31 21:00', '2026-10-31 23:45'],
  ['2026-11-01 07:00', '2026-11-01 23:45'],
  ['2026-11-02 07:00', '2026-11-01 23:45'],
])('on %s, a check of October has times up to %s', (now, latest) => {
  expect(latestTime(farmTime<Day>('2026-10-01'), nowAt(farmTime(now)))).toBe(farmTime(latest));
});
