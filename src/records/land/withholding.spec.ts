import { onPaddock, paddock, sprayed } from '@/testing/land';
import { halfDayText, nowIs } from '@/testing/treatments';

import { getClearDate, isCurrentlyWithholding, withheldPaddocks } from './withholding';

// In 2024 the farm's clock went back on 7 April at 03:00 and forward on 29 September at 02:00.
it.each([
  ['3 Jun AM', 3, '6 Jun PM', '6 Jun 11:59', '6 Jun 12:00'],
  ['3 Jun PM', 3, '7 Jun AM', '6 Jun 23:59', '7 Jun 00:00'],
  ['6 Apr AM', 1, '7 Apr PM', '7 Apr 11:59', '7 Apr 12:00'],
  ['6 Apr PM', 1, '8 Apr AM', '7 Apr 23:59', '8 Apr 00:00'],
  ['28 Sep AM', 1, '29 Sep PM', '29 Sep 11:59', '29 Sep 12:00'],
  ['28 Sep PM', 1, '30 Sep AM', '29 Sep 23:59', '30 Sep 00:00'],
])('keeps stock off what was sprayed on %s for %s days until %s', (on, days, clear, last, first) => {
  const spray = sprayed([], on, days);
  expect(halfDayText(getClearDate(spray))).toBe(clear);
  expect([last, first].map((time) => isCurrentlyWithholding(spray, nowIs(time)))).toEqual([true, false]);
});

it('never keeps stock off without a withholding period', () => {
  const spray = sprayed([], '3 Jun AM', 0);
  expect([getClearDate(spray), isCurrentlyWithholding(spray, nowIs('3 Jun 08:00'))]).toEqual([
    undefined,
    false,
  ]);
});

it('keeps stock off a paddock until the last of its sprays is clear', () => {
  const sprays = [
    sprayed([onPaddock('North'), onPaddock('East')], '1 Jun AM', 7),
    sprayed([onPaddock('North')], '2 Jun AM', 2),
    sprayed([onPaddock('East')], '2 Jun PM', 9),
    sprayed([onPaddock('Hill')], '1 Jun AM', 1),
    sprayed([onPaddock('Creek', 100, { active: false })], '1 Jun AM', 30),
  ];
  const withheld = [...withheldPaddocks(sprays, [], nowIs('3 Jun 08:00'))];
  expect(withheld.map(([paddock, clear]) => `${paddock} ${halfDayText(clear)}`)).toEqual([
    'North 8 Jun PM',
    'East 12 Jun AM',
  ]);
});

it('keeps stock off a paddock that two people have added, whichever of the two was sprayed', () => {
  const paddocks = [
    paddock('Hill', { active: false }),
    paddock('Hill again', { name: 'hill ' }),
    paddock('Hill 2'),
    ...['One', 'Two'].map((externalGUID) => paddock('', { externalGUID })),
  ];
  const sprays = [sprayed([onPaddock('Hill'), onPaddock('One')], '1 Jun AM', 7)];
  const withheld = withheldPaddocks(sprays, paddocks, nowIs('3 Jun 08:00'));
  expect([...withheld.keys()]).toEqual(['Hill', 'One', 'Hill again']);
});
