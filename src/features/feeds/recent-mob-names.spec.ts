/*
 * Tests which mob names are offered: the period they come from, and how doubles, spaces and
 * missing names are treated.
 */
import { nowAt } from '@/core/dates/time';

import { recentMobNames } from './recent-mob-names';

/**
 * The fixed offset makes the moments the same on a machine in another time zone.
 */
const at = (wall: string) => Date.parse(`${wall}+13:00`);

it('lists each name once, Mob 2 before Mob 10, from the first of the month a year ago', () => {
  // Seen from 31 March 2027, the period starts on 1 March 2026. The first record lies exactly on
  // that start and counts; 28 February is too early.
  const feeds = [
    { groupMobName: 'Mob 10', appliedDate: at('2026-03-01T00:00') },
    { groupMobName: 'Mob 2', appliedDate: at('2027-03-30T00:00') },
    { groupMobName: 'Last summer', appliedDate: at('2026-02-28T12:00') },
    { groupMobName: null, appliedDate: at('2027-03-30T00:00') },
    { appliedDate: at('2027-03-30T00:00') },
  ];
  const treatments = [
    { mobName: 'Mob 10', treatmentStartDate: at('2027-01-01T12:00') },
    { mobName: 'heifers', treatmentStartDate: at('2026-03-01T00:00') },
    { mobName: 'heifers ', treatmentStartDate: at('2026-03-01T00:00') },
    { mobName: ' ', treatmentStartDate: at('2026-03-01T00:00') },
    { mobName: 'Before', treatmentStartDate: at('2026-02-28T12:00') },
  ];
  const now = nowAt(at('2027-03-31T09:00'));
  expect(recentMobNames(feeds, treatments, now)).toEqual(['heifers', 'Mob 2', 'Mob 10']);
});

it('takes no names from feed records before 14 November 2019', () => {
  // At +13:00, noon on 14 November is 23:00 UTC on the 13th, an hour before the limit.
  const feeds = [
    { groupMobName: 'Old', appliedDate: at('2019-11-14T12:00') },
    { groupMobName: 'New', appliedDate: at('2019-11-15T00:00') },
  ];
  // Older than the limit for feed records, which does not apply to treatments.
  const treatments = [{ mobName: 'Sprayed', treatmentStartDate: at('2019-11-01T00:00') }];
  expect(recentMobNames(feeds, treatments, nowAt(at('2019-12-01T00:00')))).toEqual(['New', 'Sprayed']);
});
