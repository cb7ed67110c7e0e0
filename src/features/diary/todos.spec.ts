import { type RecordTab } from '@/components/record-list/record-tabs';
import { type Now, nowAt } from '@/core/dates/time';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import { treatmentStanding } from '@/features/treatments/treatment-detail';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { drenchPage, drenchTabs } from '@/features/mobs/drenches';
import { dryCowPage, dryCowTabs } from '@/features/mobs/dry-cows';
import { withReturnDates } from '@/features/mobs/mob-page';
import { vaccineTabs } from '@/features/mobs/vaccines';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import {
  getAnimalIdToEstimatedRtvMap,
  getEstimatedRTVDateMax,
} from '@/records/herd-treatments/return-to-vat';
import { type RecordListName } from '@/records/record-lists';
import { inGroups } from '@/core/lists/in-groups';
import { randomHerd } from '@/testing/random-herd';
import { dose, drenched, driedOff, halfDay, nowIs, treated, vaccinated } from '@/testing/treatments';

import { sampleAt } from '../../../dev-server/sample/whole-sample.ts';
import { type DiaryKind } from './diary-kind';
import { diaryKinds } from './diary-kinds';
import { animalTreatments as cows } from './kinds/animal-treatments';
import { fepActions } from './kinds/fep-actions';
import { drenches, dryCows, vaccines } from './kinds/mobs';
import { todosOf } from './todos';

/**
 * Runs a single kind by itself, so no treatment of another kind can withhold its animals.
 */
const read = (row: DiaryKind, records: readonly object[], now: Now) => {
  const { today, upcoming } = todosOf([{ row, records }], now);
  const texts = (groups: typeof today) => groups.map(({ title, subtitle }) => `${title}: ${subtitle}`);
  return { today: texts(today), upcoming: texts(upcoming) };
};

it('names each cow once, in the order of their numbers', () => {
  const records = [
    treated('112'),
    treated('9'),
    treated('ABCD-21-7'),
    treated('9', { externalGUID: 'another', treatmentStartDate: halfDay('2 Jun AM') }),
    treated('40', { treatmentStartDate: halfDay('4 Jun AM') }),
    treated('41', { treatmentDoses: [dose('3 Jun AM')] }),
  ];
  // Cow 9 has two treatments but counts once, which makes 3 animals out of four due records.
  // "ABCD-21-7" is placed by its 21, between 9 and 112. Cow 40 only starts tomorrow and 41 had her
  // dose this morning, so both are upcoming.
  expect(read(cows, records, nowIs('3 Jun 07:00'))).toEqual({
    today: ['3 Animals to be Treated: 9, ABCD-21-7, 112'],
    upcoming: ['2 Animals to be Treated: 40, 41'],
  });
});

it('names those apart who have had all their doses, and those who are due only in the afternoon', () => {
  // Given this morning and due again after 12 hours, so the next dose falls in the afternoon of
  // the same day.
  const twiceADay = { treatmentInterval: '12 hr', treatmentDoses: [dose('3 Jun AM')] };
  // One dose is planned and one is given, so all that is left is to complete the treatment.
  const done = { numberOfDoses: 1, treatmentDoses: [dose('3 Jun AM')] };
  const imported = { externalProvider: 'MINDA Live', numberOfDoses: 1 };
  const rows = [
    {
      row: cows,
      records: [
        treated('42', twiceADay),
        treated('43', twiceADay),
        treated('43', { externalGUID: 'another' }),
        treated('044'),
        treated('44', twiceADay),
        treated('7', done),
        // Nobody can record a dose for her here.
        treated('8', { ...imported, treatmentStartDate: halfDay('1 Jun AM') }),
      ],
    },
    { row: drenches, records: [drenched('Colts', twiceADay), drenched('Bulls', done)] },
  ];
  const told = (now: string) => {
    const { today, upcoming } = todosOf(rows, nowIs(now));
    return [...today, ...upcoming].map(({ title, subtitle }) => `${title}: ${subtitle}`);
  };
  const complete = ['1 Animal to Complete Treatment: 7', '1 Drench to Complete Treatment: Bulls'];
  // Cow 43 has one treatment due now and one due later, and the earlier need wins: no "(PM)". The
  // same goes for 44, who appears as "044" because that is the spelling on her treatment that is
  // due by now.
  expect(told('3 Jun 07:00')).toEqual([
    ...['3 Animals to be Treated: 42 (PM), 43, 044', complete[0]],
    ...['1 Drench to Administer: Colts (PM)', complete[1]],
  ]);
  // From noon the afternoon doses are due as well, so the "(PM)" goes. Both treatments of cow 44
  // are now due, and the later record's spelling, "44", is the one shown.
  expect(told('3 Jun 12:00')).toEqual([
    ...['3 Animals to be Treated: 42, 43, 44', complete[0]],
    ...['1 Drench to Administer: Colts', complete[1]],
  ]);
});

it('has a place of its own for each thing to do, and for each dial', () => {
  const todos = diaryKinds.flatMap(({ todos = [] }) => todos);
  const dials = diaryKinds.flatMap(({ dial }) => dial ?? []);
  for (const views of [todos, dials]) {
    const orders = views.map(({ order }) => order).sort((one, other) => one - other);
    // The sorted orders must run 1, 2, 3 and so on. A number used twice fails, as 1, 2, 2 is
    // compared with 1, 2, 3, and so does a gap.
    expect(orders).toEqual(orders.map((_, index) => index + 1));
  }
});

it('keeps its order whatever the order of the kinds', () => {
  const ready = { status: 'Withholding', lastTreatmentDate: halfDay('1 May AM') };
  // Drenches are passed first, yet the cows must come out first. Cow 12 has one treatment that is
  // over and one still to be given, so she may only appear among those to be treated.
  const rows = [
    { row: drenches, records: [drenched('Heifers', ready), drenched('Mob 10'), drenched('Mob 2')] },
    { row: cows, records: [treated('12', ready), treated('12')] },
  ];
  const { today, upcoming } = todosOf(rows, nowIs('3 Jun 07:00'));
  expect(today.map(({ title, subtitle, opens }) => [title, subtitle, ...opens])).toEqual([
    ['1 Animal to be Treated', '12', 'AnimalTreatmentsListPage', { openTab: 'Treating' }],
    ['2 Drenches to Administer', 'Mob 2, Mob 10', 'DrenchTreatmentsListPage', { openTab: 'Treating' }],
    ['1 Drench to Mark as Clear', 'Heifers', 'DrenchTreatmentsListPage', { openTab: 'Withholding' }],
  ]);
  expect(upcoming).toEqual([]);
});

it('names no cow or mob as ready while another treatment withholds her, but that treatment as long as it is late', () => {
  const clear = { status: 'Withholding', lastTreatmentDate: halfDay('1 May AM') };
  const longer = { milkingWithholdingPeriod: 35, milkingWithholdingType: 'Days', externalGUID: 'longer' };
  // The dry cow treatment reaches the other two through its animal code 7, which is the cow's, and
  // through its mob name "Colts", which the drench shares.
  const rows = (but: object) => [
    { row: cows, records: [treated('7', clear)] },
    { row: drenches, records: [drenched('Colts', clear)] },
    { row: dryCows, records: [driedOff('Colts', { ...longer, animals: [{ animalCode: 7 }], ...but })] },
  ];
  const told = (but: object, now: string) => todosOf(rows(but), nowIs(now)).today.map(({ title }) => title);
  const ready = ['1 Animal to Return to Vat', '1 Drench to Mark as Clear'];
  // The day before the dry cow treatment is due, it doesn't hold anyone back yet.
  expect(told({}, '2 Jun 09:00')).toEqual(ready);
  expect(told({}, '3 Jun 09:00')).toEqual(['1 Dry Cow Treatment to Administer']);
  // Half a year late, the dose that was never recorded still keeps the cow and the mob from being
  // called ready.
  expect(told({}, '3 Dec 09:00')).toEqual(['1 Dry Cow Treatment to Administer']);
  const running = { status: 'Withholding', lastTreatmentDate: halfDay('3 Jun AM') };
  // 35 days after 3 Jun are 8 Jul. That morning at 09:00 nothing is ready yet; by noon the
  // withholding is over and all three are released together.
  expect(told(running, '8 Jul 09:00')).toEqual([]);
  expect(told(running, '8 Jul 12:00')).toEqual([ready[0], '1 Dry Cow Treatment to Mark as Clear', ready[1]]);
});

it('awaits no dose of a vaccine that was never to be given', () => {
  const mobs = [vaccinated('Heifers'), vaccinated('Nobody', { numberOfDoses: 0 })];
  // The mob with 0 planned doses must be missing here and also two days earlier, when the vaccine
  // is still upcoming.
  expect(read(vaccines, mobs, nowIs('3 Jun 07:00')).today).toEqual(['1 Vaccine to Administer: Heifers']);
  expect(read(vaccines, mobs, nowIs('1 Jun 07:00')).upcoming).toEqual(['1 Vaccine to Administer: Heifers']);
});

// Each case holds the target dates, then the texts expected for today and for later, seen from 5
// Jun. A target of 4 Jun is overdue and belongs to today. An action with an empty date counts as
// upcoming but doesn't supply the next date: of '' and 9 Jun, 9 Jun is named, and "Not Set"
// appears only if no action has a date.
it.each([
  [['4 Jun AM'], ['1 FEP Recommendation to Complete: Target Date: Tue 4 Jun 2024'], []],
  [
    ['5 Jun PM', '', '9 Jun AM'],
    ['1 FEP Recommendation to Complete: Target Date: Wed 5 Jun 2024'],
    ['2 FEP Recommendations to Complete: Next Target Date: Sun 9 Jun 2024'],
  ],
  [['', 'practice'], [], ['2 FEP Actions to Complete: Next Target Date: Not Set']],
])('says when the next plan action is due: %s', (targets, today, upcoming) => {
  // An empty target stays an empty string instead of going through `halfDay`, while "practice"
  // stands for an action that has no target date field at all.
  const actions = targets.map((target) => ({
    actionName: 'Plant flax',
    sourceStatus: 'Open',
    ...(target === 'practice'
      ? { goodFarmingPracticeDescription: target }
      : { targetCompletionDate: target && halfDay(target) }),
  }));
  expect(read(fepActions as DiaryKind, actions, nowIs('5 Jun 07:00'))).toEqual({ today, upcoming });
});

/**
 * Built once for the time at which `expectAgreement` starts. Keep the two times equal, or the walk
 * through the hours begins away from the sample's own present.
 */
const sample = sampleAt(nowIs('3 Apr 09:00').time).records;
const active = <T extends AnyRecord>(channel: string, isOne: (record: T) => boolean = () => true) =>
  (sample[channel] as T[]).filter((record) => record.active && isOne(record));

/** Whom a list shows first under "Treating" and under "Withholding". */
const listed = <T>(tabs: RecordTab<T>[], nameOf: (record: T) => string) =>
  tabs
    .filter(({ value }) => value !== 'Completed')
    .flatMap(({ sections: [{ records }] }) => [...new Set(records.map(nameOf))].sort());

/**
 * Compares the names in today's groups with those in the open tabs. Names are sorted within each
 * tab, so their order there isn't tested, but the order of the tabs is: those under "Treating"
 * must come before those under "Withholding".
 */
function expectAgreement<T extends AnyRecord, Others extends RecordListName>(
  row: DiaryKind<T, Others>,
  records: T[],
  tabsOf: (records: T[], now: Now) => RecordTab<T>[],
  nameOf: (record: T) => string,
) {
  const { time } = nowIs('3 Apr 09:00');
  // The clocks change on the way.
  for (let hour = 0; hour < 10 * 24; hour += 5) {
    // 48 steps of 5 hours cover ten days. As 5 doesn't divide 24, the checks fall on a different
    // hour each time instead of repeating the same few.
    const now = nowAt(time + hour * 3_600_000);
    const { today } = todosOf([{ row, records }], now);
    // Several things to do may lead to one tab.
    const named = inGroups(today, ({ opens }) => JSON.stringify(opens)).values();
    // Groups that open the same tab are merged, and a name found in two of them is kept once, as
    // `listed` does. The lists show bare names, so "(PM)" has to go first.
    const names = [...named].flatMap((groups) => {
      const all = groups.flatMap(({ subtitle }) => subtitle.replaceAll(' (PM)', '').split(', '));
      return [...new Set(all)].sort();
    });
    expect(names).toEqual(listed(tabsOf(records, now), nameOf));
  }
}

it('never says anything else than the lists, whatever the hour', () => {
  const treatments = active<AnimalTreatment>('TORV_GENERIC_TREATMENTS', isAnimalTreatment);
  const ofCows = (records: AnimalTreatment[], now: Now) => treatmentTabs([records, [], []], now);
  expectAgreement(cows, treatments, ofCows, getAnimalOrBirthId);
  const mobName = (mob: { mobName: string }) => mob.mobName;
  expectAgreement(
    drenches,
    active('TORV_DRENCHES_TREATMENTS'),
    (mobs, now) => drenchTabs([mobs, []], now),
    mobName,
  );
  expectAgreement(
    dryCows,
    active('TORV_DRY_COW_TREATMENTS'),
    (mobs, now) => dryCowTabs([mobs, []], now),
    mobName,
  );
  expectAgreement(
    vaccines,
    active('TORV_VACCINE_TREATMENTS'),
    (mobs, now) => vaccineTabs([mobs, [], []], now),
    mobName,
  );
});

const guids = (records: readonly AnyRecord[]) => records.map(({ externalGUID }) => externalGUID).sort();

it('returns a cow or mob to the vat everywhere or nowhere, and never one who awaits a late dose', () => {
  for (let herd = 0; herd < 300; herd++) {
    // The same herd name is used in the failure messages, so that a failing check tells which of
    // the 300 herds it was.
    const { treatments, drenches: drenched, dryCows: driedOff, now, ready } = randomHerd(`herd ${herd}`);
    const farm = {
      animalTreatments: [...treatments],
      drenchTreatments: [...drenched],
      dryCowTreatments: [...driedOff],
    };
    const { animalTreatments, drenchTreatments, dryCowTreatments } = farm;
    const tabs = [
      treatmentTabs([animalTreatments, drenchTreatments, dryCowTreatments], now),
      drenchTabs([drenchTreatments, dryCowTreatments], now),
      dryCowTabs([dryCowTreatments, drenchTreatments], now),
    ];
    // Takes the first section of the second tab in each list, so a new tab or section placed
    // before it would break the comparison.
    const inLists = tabs.flatMap(([, { sections }]): readonly AnyRecord[] => sections[0].records);

    // Drawn from all three kinds together, since a treatment of one kind can delay the return of a
    // cow that was treated under another.
    const dates = getAnimalIdToEstimatedRtvMap(Object.values(farm).flat(), now);
    const inDiary = [
      ...cows.todos![2].today(treatments, now, dates),
      ...drenches.todos![2].today(drenched, now, dates),
      ...dryCows.todos![1].today(driedOff, now, dates),
    ];
    // Must follow the order of the lists in `farm`: below, each standing is matched to its
    // treatment by index alone.
    const standings = [
      ...animalTreatments.map((cow) => treatmentStanding({ records: [cow], farm, now }, false)),
      ...drenchTreatments.map((mob) => withReturnDates(drenchPage)(mob, farm, now).standing),
      ...dryCowTreatments.map((mob) => withReturnDates(dryCowPage)(mob, farm, now).standing),
    ];
    // Being at the withholding stage isn't enough. Only a standing that also offers an action lets
    // the user return the animal; one that is still waiting has just messages.
    const onPages = Object.values(farm)
      .flat()
      .filter((_, index) => standings[index].at === 1 && standings[index].actions?.length);
    // All three views must name exactly the herd's `ready` treatments. The identifiers are sorted,
    // so only membership counts.
    expect([inLists, inDiary, onPages].map(guids), `herd ${herd}`).toEqual(Array(3).fill(guids(ready)));

    // A year later, only animals that the diary lists may still be withheld.
    const later = nowAt(now.time + 365 * 24 * 3_600_000);
    const due: readonly AnyRecord[] = [
      ...cows.todos![0].today(animalTreatments, later, dates),
      ...drenches.todos![0].today(drenchTreatments, later, dates),
      ...dryCows.todos![0].today(dryCowTreatments, later, dates),
    ];
    const others = Object.values(farm)
      .flat()
      .filter((treatment) => !due.includes(treatment));
    // The dates are worked out again without the treatments that are due, because a late dose goes
    // on withholding its animals however long ago it was planned.
    const laterDates = getAnimalIdToEstimatedRtvMap(others, later);
    // A treatment without an estimated date counts as not waiting.
    const waiting = others.filter(
      (treatment) => (getEstimatedRTVDateMax([treatment], laterDates) ?? 0) > later.time,
    );
    expect(guids(waiting), `herd ${herd}`).toEqual([]);
  }
});
