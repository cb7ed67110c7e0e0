import { type AnimalCard, cardOf, cowsOn, emptyCard } from '@/features/treatments/form/animal-card';
import { draftOf } from '@/features/treatments/form/treatment-draft';
import { TreatmentFormService } from '@/features/treatments/form/treatment-form.service';
import { endOf, outcomeForm } from '@/features/treatments/outcome-form';
import { drenchForm } from '@/features/mobs/drenches';
import { dryCowForm } from '@/features/mobs/dry-cows';
import { ActionRunner } from '@/actions/action-runner';
import { type WayTo } from '@/navigation/way-to';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { FarmService } from '@/server/farm-data/farm.service';

import { type Count, halfDayAt } from './calendar';
import { courses, type Entry } from './expected-records';
import { idOf } from './screen';
import { type Worker } from './worker';

/* What people write down of treatments, but for what the app asks them to do. */

const cowDrugs = [
  ...['Clarivane LC', 'Udrelin 24', 'Quartamast Forte', 'Pennaflow 300', 'Tolvarin LA', 'Ceftoran RTU'],
  'Easymove Once',
];

export async function treatCows(worker: Worker, numbers: readonly string[], from: Count) {
  const { phone, chance, expected } = worker;
  const farm = await phone.get(FarmService).loadCurrentFarmSummary();
  const [first, ...others] = numbers.map((animalCode) => ({
    ...emptyCard(),
    animalCode,
    areasAffected: ['Left Front'],
  }));
  // At first, a number is missing or entered twice: the form must not go on without that cow.
  const slip = chance.oneOf([null, first.animalCode]);
  const atFirst = cowsOn([first, ...others.map((card) => ({ ...card, animalCode: slip }))]);
  const disease = { name: chance.oneOf(['Mastitis', 'Lameness']) };
  const draft = { disease, ...worker.plan(cowDrugs, from) };
  const cows = atFirst.length ? atFirst : [first, ...others];
  const treated = await phone.get(TreatmentFormService).saveNew(draft, cows, farm!.id);
  for (const { externalGUID, animalCode } of [first, ...others]) {
    const record = treated.find(({ animalKestrow }) => animalKestrow.animal.animalCode === animalCode);
    const id = record?.externalGUID ?? externalGUID;
    // Cows that were found lame lately keep that record.
    const found = expected.find(phone, id)?.from ?? from;
    expect(Math.abs(from - found), 'half-days since she was found lame').toBeLessThan(2 * 31);
    worker.noteTreatment(id, animalCode, from, draft);
  }
}

/** Enters the treatment on a sick cow's record. */
export async function treatSick(
  worker: Worker,
  { treatment: opened, finding }: { treatment: AnimalTreatment; finding: SickAndDiseasedRecord },
  now: Count,
) {
  const draft = { ...draftOf(opened), ...worker.plan(cowDrugs, now) };
  const formService = worker.phone.get(TreatmentFormService);
  const [treatment] = await formService.saveChanges(opened, draft, cardOf(opened), finding);
  worker.noteTreatment(treatment.externalGUID, treatment.animalKestrow.animal.animalCode!, now, draft);
}

/** The first drug didn't help. Something was wrong on its form, too. */
export async function giveAnotherDrug(worker: Worker, now: Count) {
  const { phone, expected } = worker;
  const opened = await openTreatment(worker, 'AnimalTreatmentsListPage');
  if (!opened || !expected.find(phone, idOf(opened))!.given.length) return;
  const first = (await correct(worker, 'AnimalTreatmentsListPage', opened, now)) as AnimalTreatment;
  const { about, given, end, doses } = expected.find(phone, idOf(first))!;
  const draft = { disease: first.disease, ...worker.plan(cowDrugs, now) };
  const farmId = first.animalKestrow.farm.idFarmLogical!;
  const [second] = await phone.get(TreatmentFormService).saveNew(draft, [cardOf(first)], farmId, first);
  // The first treatment ends with its last dose.
  expected.tell(phone, idOf(first), { end: Math.max(end ?? given.at(-1)!, given.at(-1)!), completes: doses });
  worker.noteTreatment(second.externalGUID, about, now, draft);
}

export async function recordOutcome(worker: Worker, now: Count) {
  const opened = await openTreatment(worker, 'AnimalTreatmentsListPage');
  if (!opened) return;
  const outcome = worker.chance.oneOf(['Sold', 'Dried Off', 'Other']);
  const end = { outcome, detail: 'Recovered', date: halfDayAt(now - (now % 2)), age: null };
  await worker.save(outcomeForm, endOf(end), opened as AnimalTreatment);
  worker.expected.tell(worker.phone, idOf(opened), { outcome });
}

/** Somebody has mistyped an answer, or the vet knows better. */
export async function correctTreatment(worker: Worker, now: Count) {
  const list = worker.chance.oneOf(courses);
  const opened = await openTreatment(worker, list);
  if (opened) await correct(worker, list, opened, now);
}

type Course = (typeof courses)[number];
type Answers = Partial<AnimalTreatment & DrenchTreatment>;

async function correct(worker: Worker, list: Course, opened: AnyRecord, now: Count): Promise<AnyRecord> {
  const { phone, chance, expected } = worker;
  const treatment = expected.find(phone, idOf(opened))!;
  const { from, doses = 1, completes = 0, withheld = 0, given, end } = treatment;
  const hasBegun = given.length || end !== undefined;
  const start = Math.min(chance.between(from - 6, from + 14), hasBegun ? now : Infinity);
  const number = worker.cow();
  // A shorter period may not hold: somebody else may have given a dose without knowing of it.
  const days = Math.ceil(withheld / 2) + chance.between(1, 14);
  const longer = { milkingWithholdingPeriod: days, milkingWithholdingType: 'Days', extendWhpBy24Hrs: 'No' };
  const planned = doses > 1 ? chance.oneOf([doses - 1, doses + 1]) : 2;

  const isCow = list === 'AnimalTreatmentsListPage';
  const ofAny: [Answers, Partial<Entry>][] = [[longer, { withheld: 2 * days }]];
  // Else somebody may treat the same sick cow, or have moved the start, without knowing of the correction.
  if (expected.isKnownToAll(idOf(opened))) {
    ofAny.push(
      [{ treatmentStartDate: halfDayAt(start) }, { from: start }],
      [{ animals: [{ animalCode: number }] }, isCow ? { about: number } : { cows: [number] }],
    );
  }
  const ofCow: typeof ofAny = [
    [{ ...longer, extendWhpBy24Hrs: 'Yes' }, { withheld: 2 * days + 2 }],
    // Without a unit, it may be in milkings once a day.
    [{ ...longer, milkingWithholdingType: null }, { withheld: 2 * days + 1 }],
    [
      { numberOfDoses: planned, treatmentInterval: '24 hr' },
      { doses: planned, interval: 2, completes: Math.min(completes, planned) },
    ],
  ];
  const [answers, told] = chance.oneOf(isCow ? [...ofAny, ...ofCow] : ofAny);
  const saved = await save[list](worker, opened, answers);
  expected.tell(phone, idOf(opened), told);
  const { finding } = opened.entered ?? {};
  if (finding && told.about && told.about !== treatment.about) {
    // The cow whose number was wrong is still sick.
    const { list: sick, about, from: found } = expected.find(phone, opened.externalGUID!)!;
    expected.tell(phone, finding.externalGUID!, { list: sick, about, from: found });
  }
  return saved;
}

/** As the form of each kind does, with some answers changed. */
const save: Record<Course, (worker: Worker, opened: AnyRecord, changed: Answers) => Promise<AnyRecord>> = {
  async AnimalTreatmentsListPage({ phone }, opened, { animals = [], ...answers }) {
    const cow = opened as AnimalTreatment;
    const card = { ...cardOf(cow), ...(animals[0] as Partial<AnimalCard>) };
    const draft = { ...draftOf(cow), ...answers };
    return (await phone.get(TreatmentFormService).saveChanges(cow, draft, card))[0];
  },
  DrenchTreatmentsListPage: (worker, opened, answers) =>
    worker.save(drenchForm, answers, opened as DrenchTreatment),
  DryCowTreatmentsListPage: (worker, opened, answers) =>
    worker.save(dryCowForm, answers as Partial<DryCowTreatment>, opened as DryCowTreatment),
};

/** One that hasn't ended, and sometimes was a mistake. */
async function openTreatment(worker: Worker, page: Course): Promise<AnyRecord | undefined> {
  const { phone, chance, expected } = worker;
  const list = await phone.open([page, {}] as unknown as WayTo);
  const rows = ['Treating', 'Withholding'].flatMap((tab) => Object.values(list.rows(tab)).flat());
  list.close();
  if (!rows.length) return undefined;
  const { id, record, before } = chance.oneOf(rows);
  if (!worker.happens(20)) return record;
  const removed = await phone.get(ActionRunner).run(before![0], [record]);
  if (removed) expected.tell(phone, id, { isRemoved: true });
  return undefined;
}
