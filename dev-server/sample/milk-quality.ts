/*
 * Invents milk figures for the supplying farms: daily ones for three days and monthly ones for two
 * seasons. A season's total is drawn once for a farm, and the milk curve spreads it over the
 * months, so days, months and running totals fit together apart from a little random scatter. All
 * draws for a farm come from one Chance object.
 */
import type { Calendar } from './calendar.ts';
import { Chance } from './chance.ts';
import { farms } from './farms.ts';
import type { SubjectSample } from './sample.ts';

/** Each month's part of a season's milk, from June to May, in percent. */
const milkCurve = [1, 3, 9, 12, 13, 13, 12, 11, 9, 8, 6, 3];
/**
 * Turns kgms into litres: 880 become 10,000.
 */
const solidsInMilk = 0.088;

/** Litres, solids and quality: the last three days, and the months of this season and the last. */
export function milkQuality(calendar: Calendar): SubjectSample {
  // The tanker hasn't been at every farm yet.
  const supplying = farms(calendar).filter(({ id }) => id !== 14612);
  const data = supplying.map(({ id, userFarmName, globalFarmName }) => [
    id,
    { globalFarmName, userFarmName, ...figuresOf(id, calendar) },
  ]);
  return { farmData: { MPQ_DATA: Object.fromEntries(data) } };
}

function figuresOf(farm: number, { day, month, monthOfSeason }: Calendar) {
  const chance = new Chance(`milk of ${farm}`);
  const season = chance.between(90, 260) * 1000;
  const around = (value: number, percent: number) =>
    (value * chance.between(100 - percent, 100 + percent)) / 100;
  // The grade limit is tested first, as a value above it is also above the alert limit. An scc of
  // 240 gives 'A', 290 gives 'G', and less than 240 nothing.
  const level = (value: number, alert: number, grade: number) =>
    value >= grade ? 'G' : value >= alert ? 'A' : undefined;

  // The 3000 is 100 for the percent times 30 days: a season of 180,000 in a month of 13 percent
  // gives 780 a day, give or take 4 percent.
  const kgmsOfDay = () => Math.round(around((season * milkCurve[monthOfSeason]) / 3000, 4));
  const litresWith = (kgms: number) => ({ litres: { thisSeason: Math.round(kgms / solidsInMilk) } });

  const days = [-2, -1].map((from) => {
    const kgms = kgmsOfDay();
    const scc = Math.round(around(190, 60));
    const fei = around(6.8, 40);
    return [
      day(from),
      {
        ...litresWith(kgms),
        kgms: { thisSeason: kgms },
        scc: { thisSeason: scc, thisSeasonLevel: level(scc, 240, 290) },
        fei: { thisSeason: Math.round(fei * 1000) / 1000, thisSeasonLevel: level(fei, 7.5, 9.01) ?? 'M' },
      },
    ];
  });
  // The laboratory has not seen today's milk yet.
  const today = [day(0), litresWith(kgmsOfDay())];

  const months = [];
  for (let from = -12 - monthOfSeason; from <= 0; from++) {
    // Adding 24 keeps the remainder from going negative. With monthOfSeason 3 the loop starts at
    // -15, which gives place 0, and ends at 0 with place 3.
    const place = (monthOfSeason + from + 24) % 12;
    // The season's share up to and including this month: 1 + 3 + 9 = 13 percent at place 2.
    const soFar = milkCurve.slice(0, place + 1).reduce((sum, part) => sum + part);
    months.push([
      month(from),
      {
        ...againstOthers(around((season * milkCurve[place]) / 100, 8)),
        kgmsSeasonToDateData: againstOthers(around((season * soFar) / 100, 5)),
        fat2protein: { thisSeason: Math.round(around(128, 8)) / 100 },
      },
    ]);
  }
  return { days: Object.fromEntries([...days, today]), months: Object.fromEntries(months) };

  function againstOthers(kgms: number) {
    // The target is drawn around the actual figure, so the percentage stays near 100: 950 against
    // 1000 gives 95.
    const target = around(kgms, 10);
    return {
      kgms: { thisSeason: Math.round(kgms), percentageChange: chance.between(-90, 90) / 10 },
      kgmsTarget: { thisSeason: Math.round(target), percentage: Math.round((kgms / target) * 100) },
    };
  }
}
