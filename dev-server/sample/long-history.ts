/*
 * Generates years of records for one farm by feeding long, regular series to the builders of the
 * single subjects. It adds no record format of its own: it chooses counts and intervals, and the
 * builders do the rest. The farm needs all forty numbered paddocks, since looking up an unknown
 * one throws.
 */
import type { ServerRecord } from '../record-kinds.ts';
import { herdTreatments } from './animal-treatments.ts';
import type { Calendar } from './calendar.ts';
import { dosesOf, planOf } from './course.ts';
import { driedMobs } from './dry-cow-treatments.ts';
import { fedOn, rotation } from './feeds.ts';
import { inRounds, spreadOn } from './fertiliser.ts';
import { checkedIn, submitted } from './hygiene-checks.ts';
import { manyMobs, treatedMobs } from './mobs.ts';
import { fortyPaddocks, type Note, noted } from './paddocks.ts';
import { oneByOne, sprayedOn } from './sprays.ts';
import { personOn } from './users.ts';

/** What a large farm gathers in years: three of them bring 5,000 treatments. */
export function longHistory(calendar: Calendar, farm: number, years: number): Record<string, ServerRecord[]> {
  const days = Array.from({ length: 365 * years }, (_, daysAgo) => daysAgo);
  const grazed = [...rotation(fortyPaddocks, days), ...rotation(fortyPaddocks.toReversed(), days, 'Herd 2')];
  // Picks 5, 17, 29, 41 days ago and so on. The paddock index is the same number modulo 40, so day
  // 41 goes to index 1, and ten paddocks take turns.
  const noticed = days
    .filter((day) => day % 12 === 5)
    .map((day): Note => [farm, fortyPaddocks[day % 40], -day, 'Thistles along the fence.']);
  // Intervals are in half-days: 24 of them are 12 days, so 30 rounds fill about a year, as do 12
  // vaccinations 30 days apart.
  const drenched = manyMobs('Eprivane Pour-On', 0, 24, 30 * years);
  const vaccinated = manyMobs('Selenate B12', 1, 60, 12 * years);
  // Below, an undefined goes in front of these, so the current month has no record.
  const months = Array.from({ length: 12 * years }, () => submitted);
  return {
    TORV_GENERIC_TREATMENTS: herdTreatments(
      calendar,
      farm,
      Math.round((5000 / 3) * years),
      days.length,
      personOn(farm),
    ),
    TORV_DRENCHES_TREATMENTS: treatedMobs(calendar, farm, 'drench', drenched, planOf),
    TORV_VACCINE_TREATMENTS: treatedMobs(calendar, farm, 'vaccine', vaccinated, dosesOf),
    TORV_DRY_COW_TREATMENTS: driedMobs(calendar, farm, manyMobs('Cloxalon DC', 10, 120, 6 * years)),
    TORV_MHC_DATA: checkedIn(calendar, farm, [undefined, ...months]),
    TORV_PADDOCK_NOTES: noted(calendar, noticed),
    TORV_FEED_APPLICATIONS: fedOn(calendar, farm, grazed),
    TORV_FERTILISER_APPLICATIONS: spreadOn(calendar, farm, inRounds(fortyPaddocks, 70 * years, 5)),
    TORV_AGRICHEMICAL_APPLICATIONS_V2: sprayedOn(calendar, farm, oneByOne(fortyPaddocks, 30 * years, 1, 24)),
  };
}
