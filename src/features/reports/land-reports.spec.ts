/*
 * Checks the land reports and the monthly nitrogen against a small made-up farm, at a fixed time
 * in June 2024. Short texts such as "2.5 t of Urea" are turned into records, run through a
 * report's `view` or through `nitrogenMonths`, and the result is flattened to strings for
 * comparison. The fixtures at the top are shared by the fertiliser and nitrogen tests, so a
 * changed paddock size or nitrogen percentage shifts many expected figures at once.
 */
import { formatDate } from '@/core/dates/format';
import { type Day, nowAt } from '@/core/dates/time';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { type FeedProduct, type FertiliserProduct } from '@/records/products';
import { farmTime } from '@/testing/farm-time';
import { grazed, ofProduct, onPaddock, paddock, product, spread } from '@/testing/land';

import { nitrogenMonths } from './land-months';
import { fertiliserReport, grownAndGrazedReport, harvestedAndStoredReport } from './land-reports';
import { type ReportView } from './report';
import { periodOf, type ReportDateRange } from './report-period';

/**
 * Two days into the season that starts on 1 June, so 31 May already belongs to the last season
 * while still being within the three months since 1 March.
 */
const now = nowAt(farmTime('2024-06-03 09:00'));
/**
 * Night has no size, which makes a rate spread on it impossible to turn into an amount. River
 * stands before Hill here, yet the labels expected below read "Hill - River", so the order of this
 * list must not show.
 */
const allPaddocks = [
  paddock('River', { blockArea: 4 }),
  paddock('Hill', { blockArea: 10 }),
  paddock('Night', { blockArea: undefined }),
];
/**
 * Half of River's 4 ha and the whole of Hill's 10 ha: 12 ha, the area behind most figures below.
 */
const hillAndRiver = [onPaddock('River', 50), onPaddock('Hill')];

/**
 * Urea and Runnel are the two with a nitrogen percentage. The lower-case "ammonia" is there to
 * show that sorting by name ignores case, and Pond to show that effluent is left out.
 */
const fertiliserProducts = [
  ...['Urea', 'Potash', 'ammonia', 'Sulphur', 'Lime', 'Boron'].map((name) =>
    product<FertiliserProduct>(name, {
      rateUnit: 'kg/ha',
      nitrogenPercent: name === 'Urea' ? 46 : undefined,
    }),
  ),
  product<FertiliserProduct>('Runnel', { rateUnit: 'litres/ha', nitrogenPercent: 10 }),
  product<FertiliserProduct>('Pond', { subType: 'Effluent' }),
];
/** "250 kg/ha of Urea", "2.5 t of Urea", "480 litres of Runnel" */
function applied(text: string, on: string, where = hillAndRiver): FertiliserApplication {
  // The `!` merely quiets the compiler: a text that doesn't match gives null, and taking it apart
  // throws.
  const [, amount, unit, name] = /^([\d.]+) (.+) of (.+)$/.exec(text)!;
  // A unit ending in "/ha" makes it a rate, anything else an amount. The unit of a rate isn't
  // stored, so it has to agree with the product's `rateUnit`. Litres are stored as a null unit.
  const told = unit.endsWith('/ha')
    ? { recordingMethod: 'Rate', rateApplied: Number(amount) }
    : {
        recordingMethod: 'Amount',
        amountApplied: Number(amount),
        amountUnit: unit === 'litres' ? null : unit,
      };
  // The id is made of text and date, so two records in one test need to differ in either.
  // `fertiliserReport` finds applications again by this id when it lists what it leaves out.
  return Object.assign(spread(name, where, on), { externalGUID: `${text} ${on}`, ...told });
}

/** Everything but the rows. */
function said<T>({ chart, groups }: ReportView<T>): string[] {
  // One text for each product, such as "Urea: 12.3 Tonnes". They come last in the result, after
  // the total, the bars and the mark for omissions.
  const listed = groups.map(({ heading, badge }) => `${heading}: ${badge}`);
  // With nothing to chart, `chart` is a plain sentence, which then takes the place of the total as
  // first entry.
  if (typeof chart === 'string') return [chart, ...listed];
  const { total, bars, leavesOut } = chart;
  const [title, ...charted] = [total, ...bars].map(({ figure, caption }) => `${figure} ${caption}`);
  return [title, ...charted, ...(leavesOut ? ['leaves out'] : []), ...listed];
}

/**
 * Rows come product by product, in the order of the groups, and by date within a product. They
 * aren't in order of date overall.
 */
function rowsOf<T>({ groups }: ReportView<T>): string[] {
  return groups.flatMap(({ records, row }) =>
    records.map((record) => {
      const { name, detail, summary, state } = row(record);
      // `String` flattens values that may be markup rather than plain text, and makes a missing
      // one visible as "undefined".
      return [name, detail, summary, state].map(String).join(' | ');
    }),
  );
}

describe('What was spread', () => {
  const look = (range: ReportDateRange, ...fertiliserApplications: FertiliserApplication[]) =>
    fertiliserReport.view(
      { fertiliserApplications, fertiliserProducts, allPaddocks },
      periodOf(range, now),
      now,
    );

  // 250 kg/ha on 12 ha are 3 t on the last day of the old season, and 2.5 t follow on the first
  // day of the new one. The three months span both, hence 5.5.
  it.each<[ReportDateRange, string]>([
    ['3months', '5.5 Total Tonnes since 1 March 2024'],
    ['season', '2.5 Total Tonnes since 1 June 2024'],
    ['lastSeason', '3 Total Tonnes Last Season'],
  ])('counts by the season in which it was: %s', (range, total) => {
    const [title] = said(
      look(range, applied('250 kg/ha of Urea', '31 May'), applied('2.5 t of Urea', '1 Jun')),
    );
    expect(title).toBe(total);
  });

  // Seven products remain, as Pond is effluent and the last one isn't in the catalogue: five get a
  // bar, all seven a group. The total is rounded once, from 15.469 to 15.5. Adding up the rounded
  // groups would give 15.444, and so 15.4.
  it('has a bar for the five products with the most of it', () => {
    const view = look(
      'season',
      applied('40 kg of Lime', '1 Jun'),
      applied('4 kg of Boron', '1 Jun'),
      applied('1 t of ammonia', '1 Jun'),
      applied('1 t of Sulphur', '1 Jun'),
      applied('12.345 t of Urea', '1 Jun'),
      applied('480 litres of Runnel', '1 Jun'),
      applied('600 kg of Potash', '1 Jun'),
      applied('9 t of Pond', '1 Jun'),
      applied('9 t of Who Knows What', '1 Jun'),
    );
    expect(said(view)).toEqual([
      '15.5 Total Tonnes since 1 June 2024',
      '12.3 Tonnes since 1 June 2024',
      '1 Tonne since 1 June 2024',
      '1 Tonne since 1 June 2024',
      '0.6 Tonnes since 1 June 2024',
      '0.5 Tonnes since 1 June 2024',
      ...['Urea: 12.3 Tonnes', 'ammonia: 1 Tonne', 'Sulphur: 1 Tonne', 'Potash: 0.6 Tonnes'],
      ...['Runnel: 0.5 Tonnes', 'Lime: 0.04 Tonnes', 'Boron: 0.004 Tonnes'],
    ]);
  });

  // 0.2 kg are 0.0002 t, which is 0 even at three decimals. It is shown as 0.001 so that a known
  // amount doesn't look like nothing.
  it.each([
    ['4 kg', '0.004'],
    ['0.2 kg', '0.001'],
  ])('has a chart for %s alone', (amount, tonnes) => {
    expect(said(look('season', applied(`${amount} of Urea`, '1 Jun')))).toEqual([
      `${tonnes} Total Tonnes since 1 June 2024`,
      `${tonnes} Tonnes since 1 June 2024`,
      `Urea: ${tonnes} Tonnes`,
    ]);
  });

  // On 12 ha, 2,500 kg are 208.33 kg/ha and 600 litres are 50 litres/ha. Without Night's size, the
  // estimate is "..." in either direction. The 300 kg spread there still count, as a recorded
  // amount needs no area, so Urea comes to 3 + 2.5 + 0.3 + 0.6 = 6.4 t. What is left out is the 90
  // kg/ha.
  it('says how much and at which rate, and estimates one from the other', () => {
    const view = look(
      'season',
      applied('250 kg/ha of Urea', '3 Jun'),
      applied('2.5 t of Urea', '2 Jun'),
      applied('90 kg/ha of Urea', '1 Jun', [onPaddock('Night')]),
      applied('300 kg of Urea', '1 Jun', [onPaddock('Hill'), onPaddock('Night')]),
      applied('40 litres/ha of Runnel', '1 Jun', [onPaddock('River')]),
      // It was a liquid then.
      applied('600 litres of Urea', '1 Jun'),
    );
    expect(rowsOf(view)).toEqual([
      'Hill - River | 3,000 kg (Est.) | Mon 3 Jun 2024 | 250 kg/ha',
      'Hill - River | 2.5 t | Sun 2 Jun 2024 | 208.33 kg/ha (Est.)',
      'Hill - Night | 300 kg | Sat 1 Jun 2024 | ...',
      'Hill - River | 600 litres | Sat 1 Jun 2024 | 50.00 litres/ha (Est.)',
      'Night | ... | Sat 1 Jun 2024 | 90 kg/ha',
      'River | 160 litres (Est.) | Sat 1 Jun 2024 | 40 litres/ha',
    ]);
    expect(said(view).slice(0, 4)).toEqual([
      '6.6 Total Tonnes since 1 June 2024',
      '6.4 Tonnes since 1 June 2024',
      '0.2 Tonnes since 1 June 2024',
      'leaves out',
    ]);
  });

  // A rate on a paddock without a size, so its amount is unknown and counts as 0.
  const onNight = (on: string) => applied('90 kg/ha of Urea', on, [onPaddock('Night')]);
  // Three kinds of nothing: no records at all, records outside the period, and records in the
  // period whose amounts are unknown. The last keeps its chart with a total of 0, because there is
  // an omission to explain.
  it.each([
    ['ever', [], /Get started with recording Fertiliser applications/],
    [
      'in the period',
      [onNight('31 May')],
      /^No Fertiliser records found.* Try selecting another time period\.$/,
    ],
    ['of a known amount', [onNight('1 Jun')], /^0 Total Tonnes since 1 June 2024$/],
  ])('says so where nothing was spread %s', (_, records, expected) => {
    expect(said(look('season', ...records))[0]).toMatch(expected);
  });
});

describe('What was fed', () => {
  const feedProducts = [
    product<FeedProduct>('Hay', { category: 'Harvested and Stored', unit: 'Bales' }),
    product<FeedProduct>('Silage', { category: 'Harvested and Stored', unit: 'kgDM' }),
    product<FeedProduct>('Whey', { category: 'Harvested and Stored', unit: 'Litres' }),
    product<FeedProduct>('Kale', { category: 'Grazed', unit: 'Square Metres' }),
    product<FeedProduct>('Pellets', { category: 'Blends', unit: 'kg' }),
  ];
  // Builds one feeding with several products. Each line gets an id from food, date and part of the
  // day, as each becomes a use of its own.
  const fed = (
    where: string,
    on: string,
    foods: string[],
    feedingDuration = 'AM',
    feedLocation = 'Paddock',
  ) =>
    Object.assign(grazed(where, on, feedingDuration), {
      feedLocation,
      products: foods.map((food) => ofProduct(food, { externalGUID: `${food} ${on} ${feedingDuration}` })),
    });
  // The feeding of 31 May is outside the season. Pellets are a blend and not grown on the farm, so
  // they appear in neither report. Litres of Whey have no size in dry matter, so Whey is listed
  // with 0.
  const feedApplications = [
    fed('Hill', '31 May', ['900 kgDM of Silage']),
    fed('1/2 of Hill', '1 Jun', ['3 Bales of Hay', '700 Square Metres of Kale', '20 kg of Pellets']),
    fed('Hill', '1 Jun', ['2 Bales of Hay', '50 Litres of Whey'], 'All Day', 'Feed Pad'),
    fed('250 m2 of River', '1 Jun', ['1 Bales of Hay', '2000.5 kgDM of Silage'], 'PM'),
    fed('Hill', '2 Jun', ['500 Square Metres of Kale']),
  ];
  const farm = { feedApplications, feedProducts, allPaddocks };
  const season = periodOf('season', now);

  // Hay is 3 + 2 + 1 bales, and 6 × 180 = 1,080 kgDM. The rows skip the single one of Silage.
  // Those of Hay share a date, so the part of the day sorts them, latest first: All Day, PM, AM.
  it('is counted in dry matter, a bale as 180 kg', () => {
    const view = harvestedAndStoredReport.view(farm, season, now);
    expect(said(view)).toEqual([
      '3,080.5 Total kgDM fed since 1 June 2024',
      '2,000.5 kgDM fed since 1 June 2024',
      '1,080 kgDM fed since 1 June 2024',
      'leaves out',
      ...['Silage: 2,000.5 kgDM', 'Hay: 1,080 kgDM', 'Whey: 0 kgDM'],
    ]);
    expect(rowsOf(view).slice(1, 4)).toEqual([
      'Herd A | Feed Pad | Sat 1 Jun 2024 All Day | 360 kgDM',
      'Herd A | River (250 m2) | Sat 1 Jun 2024 PM | 180 kgDM',
      'Herd A | Hill (1/2) | Sat 1 Jun 2024 AM | 540 kgDM',
    ]);
  });

  it('is counted in square metres where it was grazed', () => {
    expect(said(grownAndGrazedReport.view(farm, season, now))).toEqual([
      '1,200 Total m2 since 1 June 2024',
      '1,200 m2 since 1 June 2024',
      'Kale: 1,200 m2',
    ]);
  });

  // Bales of Kale count as harvested and square metres of Hay as grazed, against the categories of
  // these products. A unit that fits neither report, as in 60 kg of Kale, falls back on the
  // category and counts as 0. Pellets stay out whatever their unit, because the category is
  // checked first.
  it('counts in the unit in which it was recorded, whatever its product has by now', () => {
    const foods = ['450 kgDM of Hay', '3 Bales of Silage', '2 Bales of Kale', '800 Square Metres of Hay'];
    const fed1 = fed('Hill', '1 Jun', [...foods, '70 Square Metres of Pellets', '60 kg of Kale']);
    // A line without a unit takes that of its product. For Hay this is Bales, so 180 kgDM join the
    // 450 recorded.
    const unsaid = { ...ofProduct('1 Bales of Hay'), unit: null };
    const feedApplications = [fed1, { ...fed1, products: [unsaid] }];
    // Keeps just the texts of the groups, as these contain a colon and a space.
    const groupsIn = (report: typeof grownAndGrazedReport) =>
      said(report.view({ ...farm, feedApplications }, season, now)).filter((text) => text.includes(': '));
    expect(groupsIn(harvestedAndStoredReport)).toEqual([
      'Hay: 630 kgDM',
      'Silage: 540 kgDM',
      'Kale: 360 kgDM',
    ]);
    expect(groupsIn(grownAndGrazedReport)).toEqual(['Hay: 800 m2', 'Kale: 0 m2']);
  });
});

describe('Nitrogen', () => {
  const months = (...applications: FertiliserApplication[]) =>
    nitrogenMonths([applications, fertiliserProducts, allPaddocks], now);
  const nightPaddock = [onPaddock('Night')];

  // April has 100 kg/ha × 12 ha × 46% = 552 kg. May adds 500 kg × 46% = 230, known without Night's
  // size because an amount was recorded. June restarts with 46 from Urea and 5 from Runnel. Lime
  // has no nitrogen and adds 0, and July lies after the last of the 13 months.
  it('adds up from June to May', () => {
    const spread = months(
      applied('100 kg/ha of Urea', '1 Apr'),
      applied('0.5 t of Urea', '31 May', nightPaddock),
      applied('100 kg of Urea', '1 Jun'),
      applied('50 litres of Runnel', '3 Jun'),
      applied('9 t of Lime', '3 Jun'),
      applied('9 t of Pond', '3 Jun'),
      applied('100 kg of Urea', '1 Jul'),
    );
    expect(spread).toHaveLength(13);
    const figures = spread.map(({ timestamp, estimatedKgN, estimatedKgNSTD }) =>
      [formatDate(timestamp, 'MMM'), estimatedKgN, estimatedKgNSTD].join(' '),
    );
    expect(figures.slice(-4)).toEqual(['Mar 0 0', 'Apr 552 552', 'May 230 782', 'Jun 51 51']);
  });

  // The last case takes the same unknown rate but dates it to the day before the earliest month,
  // so it must not hide the figures.
  const onNight = applied('90 kg/ha of Urea', '1 Apr', nightPaddock);
  it.each([
    ['was spread on a paddock without a size', onNight, false],
    ['is unknown', applied('2 t of Who Knows What', '1 Apr'), false],
    ['is of long ago', { ...onNight, appliedDate: farmTime<Day>('2023-05-31') }, true],
  ])('has figures for all months or for none when something %s', (_, application, isKnown) => {
    // The second application is of a known amount, so missing figures can be due to the first
    // alone. Comparing sets also proves that the months don't differ from each other.
    const told = months(application, applied('100 kg of Urea', '1 Jun'));
    expect(new Set(told.map(({ canCalculateNitrogen }) => canCalculateNitrogen))).toEqual(new Set([isKnown]));
  });

  // Two applications on Night ask for its size just once. Where the inactive paddock Sold is
  // involved, the amount of that application is asked for instead, and an unknown product leads to
  // the application as well.
  it('says what is missing, and leads to where it can be entered', () => {
    const sold = paddock('Sold', { active: false });
    const unknown = [
      onNight,
      applied('80 kg/ha of Urea', '2 Apr', nightPaddock),
      applied('90 kg/ha of Urea', '3 Apr', [onPaddock('Sold'), ...nightPaddock]),
      applied('2 t of Who Knows What', '4 Apr'),
    ];
    // The months share one note, so the first is enough.
    const [{ note = [] }] = nitrogenMonths([unknown, fertiliserProducts, [...allPaddocks, sold]], now);
    // Plain words stay as they are, links become their text with the name of the page they open.
    const read = note.map((word) => (typeof word === 'string' ? word : `${word.text} (${word.opens[0]})`));
    expect(read).toEqual([
      'Enter',
      'the size of Night (AddPaddockPage)',
      'and',
      'the amount of Urea on Night - Sold 3 Apr 2024 (AddFertiliserPage)',
      'and',
      'the product that was spread on Hill - River 4 Apr 2024 (AddFertiliserPage)',
      'to have these figures calculated for you.',
    ]);
  });

  // A bare "7" would read as an amount, so the word "paddock" goes before it. The active paddock
  // leads to its size, the inactive one to the amount of the application.
  it('says that a number is a paddock', () => {
    const numbered = [paddock('7'), paddock('8', { active: false })];
    const unknown = numbered.map(({ name }) => applied('90 kg/ha of Urea', '1 Apr', [onPaddock(name)]));
    const [{ note = [] }] = nitrogenMonths([unknown, fertiliserProducts, numbered], now);
    expect(note.flatMap((word) => (typeof word === 'string' ? [] : word.text))).toEqual([
      'the size of paddock 7',
      'the amount of Urea on paddock 8 1 Apr 2024',
    ]);
  });
});
