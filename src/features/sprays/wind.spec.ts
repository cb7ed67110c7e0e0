/*
 * Checks the wind text case by case: speed "None" wins over whatever direction is given, and
 * otherwise an unlisted or missing part empties the whole text.
 */
import { getWindDetailsDisplayString } from './wind';

it.each([
  ['5 - 10 km/hour', 'North East', '6 - 10 km/h, North Easterly'],
  ['15+ km/hour', 'South', '16+ km/h, Southerly'],
  ['1 - 5 km/hour', 'None', '1 - 5 km/h, None'],
  ['None', 'North', 'None'],
  ['None', null, 'None'],
  ['1 - 5 km/hour', null, ''],
  ['1 - 5 km/hour', 'Up', ''],
  ['Gale', 'North', ''],
  [undefined, undefined, ''],
])('tells a wind of %s from %s as "%s"', (windSpeed, windDirection, told) => {
  expect(getWindDetailsDisplayString({ windSpeed, windDirection })).toBe(told);
});
