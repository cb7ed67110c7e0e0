/*
 * Works out how many kilograms of nitrogen the farm's fertiliser supplied per month, with a
 * running total for the season, and turns the months into dashboard cards. Applications are first
 * filtered and given a month and an amount. Then either a note on missing data takes the place of
 * the figures, or the amounts are grouped and summed. An amount that can't be calculated travels
 * as NaN between these steps, so it has to be caught before the summing.
 */
import { monthsSinceLastSeason, seasonOf } from '@/core/dates/seasons';
import { monthOf, type Now } from '@/core/dates/time';
import { inGroups } from '@/core/lists/in-groups';
import {
  environmentMonthCard,
  type MonthCard,
  type PlxEnvironmentMonth,
} from '@/features/dashboard/month-cards';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { getProduct } from '@/records/land/catalogue';
import { getTotalCoverage } from '@/records/land/paddocks';
import { canCalculateNitrogenAmount, getEffectiveNitrogen, isEffluent } from '@/features/land/spread';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';

import { whatToEnter } from './unknown-amounts';

type Land = readonly [
  applications: readonly FertiliserApplication[],
  products: readonly FertiliserProduct[],
  paddocks: readonly Paddock[],
];

/** The farm's nitrogen for `<app-plx-months>`: `live(spreadLists, nitrogenCards)`. */
export function nitrogenCards(land: Land, now: Now): MonthCard[] {
  return nitrogenMonths(land, now).map(environmentMonthCard);
}

/**
 * Nitrogen from fertiliser in each month of this season and the last. If the amount of any application is unknown, no
 * month has figures, as they would be too low.
 */
export function nitrogenMonths(
  [applications, products, paddocks]: Land,
  { time }: Now,
): PlxEnvironmentMonth[] {
  const months = monthsSinceLastSeason(time);
  const spread = applications.flatMap((application) => {
    const product = getProduct(application.product.externalGUID, products);
    // The date is checked before the amount, so an old application of unknown amount can't blank
    // the months that are shown.
    if (isEffluent(product) || application.appliedDate < months[0]) return [];
    const area = getTotalCoverage(application.paddocks, paddocks);
    const isKnown = product && canCalculateNitrogenAmount(area, application);
    const nitrogen = isKnown ? getEffectiveNitrogen(area, application, product) : NaN;
    return { application, month: monthOf(application.appliedDate), nitrogen };
  });
  const unknown = spread.filter(({ nitrogen }) => isNaN(nitrogen)).map(({ application }) => application);
  if (unknown.length) {
    const note = whatToEnter(unknown, products, paddocks);
    return months.map((timestamp) => ({ timestamp, canCalculateNitrogen: false, note }));
  }
  // A group whose month isn't in `months`, such as a later one, is never read.
  const byMonth = inGroups(spread, ({ month }) => month);
  let estimatedKgNSTD = 0;
  return months.map((timestamp) => {
    const estimatedKgN = (byMonth.get(timestamp) ?? []).reduce((sum, { nitrogen }) => sum + nitrogen, 0);
    // Relies on `months` running from old to new. A season's first month starts afresh: 552 in
    // April and 230 in May make 782, then 51 in June stays 51.
    estimatedKgNSTD = estimatedKgN + (timestamp === seasonOf(timestamp) ? 0 : estimatedKgNSTD);
    return { timestamp, canCalculateNitrogen: true, estimatedKgN, estimatedKgNSTD };
  });
}
