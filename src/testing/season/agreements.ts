/*
 * Holds the rules that tie the app's screens to each other and to what was entered, each under a
 * sentence that names it. A rule gets a `ScreenChecks`, opens pages through it, and compares them
 * with one another or with the expected entries that `look` knows. Rules that tap through to pages
 * do so for the rows that `look.some` picks, while lists are mostly compared whole. The second
 * argument of `expect` says which page and record a failure is about.
 */
import { diaryKinds } from '@/features/diary/diary-kinds';
import { inGroups } from '@/core/lists/in-groups';
import { ReportsDateSelectorService } from '@/features/reports/reports-date-selector.service';
import { type PageName } from '@/navigation/page-names';

import { clearOf, courses, type Entry } from './expected-records';
import { monthAt, say, turnOfSeason } from './calendar';
import { type ScreenChecks } from './screen-checks';
import { idOf, idsIn, type Row, rowsOf, type Screen, type Section } from './screen';

/**
 * Sorted and without repeats, because the diary and the lists may differ in order and name a cow
 * more than once.
 */
const names = (rows: readonly Row[]) => [...new Set(rows.map(({ name }) => name))].sort();
/** "14 Jul 2026 PM", however much is said around it. */
const halfDayIn = (text: unknown) => /\d+ \w+ \d{4} [AP]M/.exec(String(text))?.[0];

/** What has to hold on every phone in every half-day. */
export const agreements: Readonly<Record<string, (look: ScreenChecks) => Promise<void>>> = {
  async 'whom the diary names for today stands at the top of the list that it leads to'(look) {
    // Several things to do may lead to one tab.
    const todos = inGroups(
      diaryKinds.flatMap(({ todos = [] }) => todos),
      ({ opens }) => JSON.stringify(opens),
    );
    for (const [to, rules] of todos) {
      // The group key is the JSON of the target, so it is parsed back here and compared as text
      // further down.
      const [page, { openTab }] = JSON.parse(to) as [PageName, { openTab?: string }];
      const { due, later } = (await look.open(page)).rows(openTab);
      // Later rows are compared only where some rule of the group announces upcoming work.
      const lists = { today: due, ...(rules.some(({ upcoming }) => upcoming) && { upcoming: later }) };
      for (const [when, rows] of Object.entries(lists)) {
        const said = look.diary.todos[when as keyof typeof lists].filter(
          ({ opens }) => JSON.stringify(opens) === to,
        );
        const about = `${page}, ${openTab}, ${when}`;
        // Of plan actions it tells only how many there are, and the next date.
        if (page === 'FepActionsListPage') {
          // If the diary says nothing, the list must have no rows at its top either.
          expect(said.at(0)?.count ?? 0, about).toBe(rows.length);
          continue;
        }
        // One subtitle may name several, so "12 (PM), 15" becomes "12" and "15".
        const named = said.flatMap(({ subtitle }) => subtitle.replaceAll(' (PM)', '').split(', '));
        expect([...new Set(named)].sort(), about).toEqual(names(rows));
      }
    }
  },

  /** Of single cows, those count that can be treated by now: one who is due in the afternoon does so from noon on. */
  async 'the badge of a tab counts those who stand at its top'(look) {
    for (const page of courses) {
      const list = await look.open(page);
      for (const tab of page === 'AnimalTreatmentsListPage' ? ['Withholding'] : ['Treating', 'Withholding']) {
        expect(list.tab(tab).count, `${page}, ${tab}`).toBe(list.rows(tab).due.length);
      }
    }
  },

  async 'a list that was left open says what one says that is opened now'(look) {
    // Reduces a screen to the badges and rows of its first two tabs, as plain values that can be
    // compared.
    const read = ({ tabs }: Screen) =>
      tabs.slice(0, 2).map(({ count, sections }) => [count, ...sections.map(rowsIn)]);
    const rowsIn = (section: Section) =>
      rowsOf([section]).map(({ name, summary, state }) => [name, summary, state]);
    expect(read(look.phone.leftOpen)).toEqual(read(await look.open('AnimalTreatmentsListPage')));
  },

  async 'what a row says and offers, the page of its record says and offers, too'(look) {
    for (const page of courses) {
      const list = await look.open(page);
      // The index is also the stage that the page has to show: 0 for Treating, 1 for Withholding.
      for (const [stage, tab] of ['Treating', 'Withholding'].entries()) {
        const { due, later } = list.rows(tab);
        for (const row of [...look.some(due), ...look.some(later)]) {
          const about = `${page}, ${tab}: ${look.describe(row.id)}`;
          const { standing, buttons, milestones } = await look.tap(list, row);
          // A page has more room: "Mark As Clear".
          const offered = buttons.map((button) => button.label([row.record]).replace('Mark As ', ''));
          const atHand = (row.after ?? []).map((button) => button.label([row.record]));
          // The page may offer more than the row, but not less.
          expect(offered, about).toEqual(expect.arrayContaining(atHand));
          // A row at the top of its tab waits for someone to act, so its page needs at least one
          // button.
          if (due.includes(row)) expect(offered, about).not.toEqual([]);
          expect(standing?.at, about).toBe(stage);
          if (tab === 'Treating') continue;
          const clear = milestones.find(({ title }) => /Return to Vat|Milk Clear/.test(String(title)));
          // Collects the dates in the messages and in the first line of the milestone; texts
          // without a date drop out.
          const dates = [...(standing?.messages ?? []), clear?.lines[0]].flatMap(
            (text) => halfDayIn(text) ?? [],
          );
          // All of them must be one and the same date, that of the row. A page that gives no date
          // fails, since an empty list never equals a list of one.
          expect([...new Set(dates)], about).toEqual([halfDayIn(row.summary)]);
        }
      }
    }
  },

  async 'a dose is due when it is expected'(look) {
    for (const page of [
      'AnimalTreatmentsListPage',
      'DrenchTreatmentsListPage',
      'VaccineTreatmentsListPage',
    ] as const) {
      const list = await look.open(page);
      const { due, later } = list.rows('Treating');
      for (const { id, state } of [...due, ...later]) {
        const said = typeof state === 'object' && 'text' in state ? state.text : state;
        // Where no next dose is expected, the text is compared with itself and passes.
        expect(said, `${page}: ${look.describe(id)}`).toBe(look.nextDose(id)?.listed ?? said);
      }
      for (const row of [...look.some(due), ...look.some(later)]) {
        const { milestones } = await look.tap(list, row);
        const next = milestones.find(({ title }) => /Dose Due/.test(String(title)));
        // A title that starts with 2 gives "2 14 Jul 2026 PM". One without a leading number makes
        // `parseInt` return NaN, which counts as dose 1.
        const said = next && `${parseInt(String(next.title)) || 1} ${halfDayIn(next.lines[0])}`;
        expect(said, `${page}: ${look.describe(row.id)}`).toBe(look.nextDose(row.id)?.next ?? said);
      }
    }
  },

  async 'cows and mobs go back to the vat when nothing that they were given is left in their milk'(look) {
    for (const page of courses) {
      const list = await look.open(page);
      const { due, later } = list.rows('Withholding');
      for (const { id, summary } of [...due, ...later]) {
        const clear = look.milkClear(look.find(id)!);
        const isReady = due.some((row) => row.id === id);
        const said = isReady ? 'ready' : halfDayIn(summary);
        // The half-day in which the milk becomes clear already counts as ready. `slice(4)` cuts
        // off what `say` puts before the day of the month, to match `halfDayIn`.
        expect(said, `${page}: ${look.describe(id)}`).toBe(clear <= look.now ? 'ready' : say(clear).slice(4));
      }
      await look.openLastTab(page);
      for (const { id, summary } of rowsOf(list.tab('Completed').sections)) {
        const entry = look.find(id)!;
        // Only entries with a withholding whose row says that they went back have a date to check.
        if (!entry.withheld || !/Returned|Cleared/.test(String(summary))) continue;
        // Going back later than necessary is fine, going back earlier is not.
        expect(clearOf(entry, look.now), `${page}: ${look.describe(id)}`).toBeLessThanOrEqual(look.now);
      }
    }
  },

  async 'a mob that was vaccinated is back in the vat unless something else withholds it'(look) {
    const list = await look.openLastTab('VaccineTreatmentsListPage');
    for (const { id, summary, state } of rowsOf(list.tab('Completed').sections)) {
      // The time of return takes other treatments into account, so the vaccine's row can still be
      // waiting though the vaccination is completed.
      const back = look.backInVat(look.find(id)!);
      const said = back > look.now ? 'Estimated Return to Vat' : 'Returned to Vat';
      expect([summary, state], look.describe(id)).toEqual([said, say(back)]);
    }
  },

  async 'what was entered is on the list of its kind, which leads to its page, and nothing else is'(look) {
    for (const page of look.lists()) {
      const list = await look.openLastTab(page);
      const rows = rowsOf(list.allSections);
      const ids = rows.map(({ id }) => id);
      // An empty result means that the ids on the list and the entries known for it agree.
      expect(look.differences(page, ids), page).toEqual([]);
      for (const row of look.some(rows)) {
        const { shownRecord } = await look.tap(list, row);
        expect(idOf(shownRecord!), look.describe(row.id)).toBe(row.id);
      }
    }
  },

  async 'no answer to a hygiene check is missing'(look) {
    const dial = look.diary.timeline!.timelineDials.find(({ opens }) => opens === 'MhcFarmSummaryPage');
    // Only answers given on this phone count, as those of other phones may not have arrived yet.
    const own = look.known('MhcFarmSummaryPage').filter(({ by }) => by === look.phone);
    const answered = own.filter(({ from }) => monthAt(from) === monthAt(look.now));
    // The dial may show more than this phone's own answers, hence "at least". `parseInt` reads the
    // leading number and ignores any words after it.
    expect(parseInt(dial!.value), dial!.title).toBeGreaterThanOrEqual(answered.length);
  },

  async 'a paddock that stock has to stay off says so in its list and on its page'(look) {
    const list = await look.open('PaddocksListPage');
    const rows = rowsOf(list.sections);
    const sprays = look.known('AgrichemicalsListPage');
    const spraysOn = ({ id }: Row) => sprays.filter(({ about }) => about.includes(id));
    const isOff = ({ state }: Row) => JSON.stringify(state).includes('WITHHOLDING');
    // The end is exclusive: a paddock is free from `offUntil` on. An entry without that time falls
    // back to 0 and never keeps stock off.
    const isNow = ({ from, offUntil = 0 }: Entry) => from <= look.now && look.now < offUntil;
    // Checked in one direction only, so a paddock may be off for a reason other than a spray.
    expect(names(rows.filter((row) => spraysOn(row).some(isNow) && !isOff(row)))).toEqual([]);

    // The page tells already when a spray that is planned will be clear.
    const settled = rows.filter((row) => spraysOn(row).every(({ from }) => from <= look.now));
    // Paddocks that are off are picked a second time on their own, so that they are tested even if
    // the first choice has none.
    for (const row of [...look.some(settled), ...look.some(settled.filter(isOff))]) {
      const { standing } = await look.tap(list, row);
      const clear = standing?.messages?.find((text) => String(text).startsWith('Clear By'));
      expect(!!clear, row.name).toBe(isOff(row));
    }
  },

  async 'a mob that grazes now is said to be there'(look) {
    const rows = rowsOf((await look.open('PaddocksListPage')).sections);
    // Only feeds that start in this very half-day are looked at.
    for (const { about } of look.known('FeedRecordsListPage').filter(({ from }) => from === look.now)) {
      const row = rows.find(({ id }) => id === about);
      // A paddock missing from the list fails here too, since there is no summary to search.
      expect(JSON.stringify(row?.summary), row?.name).toContain('Grazing');
    }
  },

  async 'what the diary says of a treatment that has changed, its page says, too'(look) {
    const treatments = look.diary.timeline!.timelineEntries.filter(({ opens }) => /Treatment/.test(opens[0]));
    for (const { title, status, opens } of look.some(treatments)) {
      const { standing } = await look.open(opens);
      const stages = standing?.stages ?? [];
      const isWithheld = ['Withholding', 'Estimated Return to Vat'].includes(status);
      // A finished treatment stands past the last stage, so with two stages it is expected at 2.
      const stage = status === 'Treating' ? 0 : isWithheld ? 1 : stages.length;
      // Pages whose stages do not include Treating are left out, as the numbers would not fit
      // them.
      if (stages.includes('Treating')) expect(standing?.at, `${title}, ${status}`).toBe(stage);
    }
  },

  async 'a figure of a month is that of the report behind it'(look) {
    const { months } = await look.open('MonthlyAnimalsReportPage');
    // Takes the last two months, and of their figures those that lead to a report.
    const figures = months.slice(-2).flatMap((month) => month.figures.filter(({ opens }) => opens));
    for (const { value, label, opens } of look.some(figures)) {
      const { chart } = (await look.open(opens!)).report;
      // A report may have a text instead of a chart, and the figure must then equal that text.
      expect(typeof chart === 'string' ? chart : chart.total.figure, label).toBe(value);
    }
  },

  async 'the reports of a season count what was entered'(look) {
    const isOver = look.now >= turnOfSeason;
    // The season has to be chosen before a report is opened. After the turn, the reports are set
    // to last season and only entries from before it are counted.
    look.phone.get(ReportsDateSelectorService).choose(isOver ? 'lastSeason' : 'season');
    const ofSeason = ({ from }: { from: number }) => !isOver || from < turnOfSeason;
    for (const page of ['DiseasesReportPage', 'TreatmentsReportPage'] as const) {
      const { chart, groups } = (await look.open(page)).report;
      const listed = idsIn(groups);
      const started = look.known('AnimalTreatmentsListPage').filter(ofSeason);
      const missing = started.flatMap(({ id }) => (listed.includes(id) ? [] : look.describe(id)));
      expect(missing, page).toEqual([]);
      // A text in place of the chart stands for 0, so it is right only when the report lists
      // nothing.
      expect(typeof chart === 'string' ? '0' : chart.total.figure, page).toBe(String(listed.length));
    }
    // Each fertiliser entry counts as 2 tonnes, so three entries must give "6".
    const tonnes = 2 * look.known('FertilisersListPage').filter(ofSeason).length;
    const { chart } = (await look.open('FertiliserReportPage')).report;
    expect(typeof chart === 'string' ? '0' : chart.total.figure).toBe(String(tonnes));
  },
};
