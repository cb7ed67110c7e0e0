/*
 * Builds the sample's animal treatments: handwritten cases for farm 10234, then a long history for
 * each of five farms. Both kinds go through `animalTreatment`, which joins the drug's plan, the
 * course up to now and the case's own exceptions into a record as phones know it. All dates are
 * counted from the calendar's present, so the whole sample moves along with it. Names made of farm
 * and index give the records their identities and must stay unique.
 */
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { Chance, guidOf } from './chance.ts';
import { type Course, courseSoFar, planOf } from './course.ts';
import { drugNamed } from './drugs.ts';
import type { SubjectSample, User } from './sample.ts';
import { personNamed } from './users.ts';

/**
 * `started` and the other fields of the course go on to `courseSoFar`; the fields here describe
 * the animal and its treatment. A case names its animal by `cow` or by `birthId`, and the other
 * one is sent as `null`.
 */
interface Case extends Course {
  cow?: number;
  birthId?: string;
  disease: string;
  drug: string;
  areas?: string[];
  /** Whatever else sets this treatment apart. */
  but?: ServerRecord;
}

export function animalTreatments(calendar: Calendar): SubjectSample {
  const [aroha, tane, sam] = ['aroha', 'tane', 'sam'].map(personNamed);
  // Every third case, from index 0 on, is tane's; the others are aroha's. So cases 0, 3 and 6 are
  // his.
  const totaraFlat = everyState(calendar).map((one, index) =>
    animalTreatment(calendar, 10234, `case ${index}`, one, index % 3 ? aroha : tane),
  );
  return {
    records: {
      TORV_GENERIC_TREATMENTS: [
        ...totaraFlat,
        ...herdTreatments(calendar, 10234, 180, 700, tane),
        ...herdTreatments(calendar, 10871, 60, 500, aroha),
        ...herdTreatments(calendar, 11406, 25, 300, aroha),
        ...herdTreatments(calendar, 12950, 12, 120, aroha),
        ...herdTreatments(calendar, 20518, 90, 600, sam),
      ],
    },
  };
}

/** One farm has something in every place of every list. */
function everyState({ halfDay, day }: Calendar): Case[] {
  // Three cows with the same disease, drug and start, differing only in their numbers. Starts are
  // counted in half days, so -2 is one day ago.
  const together = { disease: 'Milk Fever', drug: 'Ketolift Drench', started: -2 };
  // The index of a case is part of its name and also picks its user. A case put in the middle
  // would change the identities of all later ones, so new ones belong at the end. Dates in `but`
  // have to fit the start by hand: cow 28 started 24 half days ago, which is 12 days, and was
  // culled 4 days ago.
  return [
    { cow: 112, disease: 'Mastitis', drug: 'Udrelin 24', started: -2, areas: ['Left Front'] },
    {
      cow: 87,
      disease: 'Mastitis',
      drug: 'Clarivane LC',
      started: -4,
      behind: 3,
      areas: ['Right Back', 'Left Back'],
      remark: 'Clots in both quarters',
      but: { notes: 'Kicks off the cups.\nStrip her by hand before each dose.' },
    },
    { cow: 245, disease: 'Metritis', drug: 'Pennaflow 300', started: -1 },
    { cow: 301, disease: 'Lameness', drug: 'Tolvarin LA', started: -3 },
    { cow: 56, disease: 'Footrot', drug: 'Hoofmist Blue', started: 3 },
    { cow: 199, disease: 'Mastitis', drug: 'Udrelin 24', started: -7, open: true, areas: ['Right Front'] },
    { cow: 410, ...together },
    { cow: 411, ...together },
    { cow: 418, ...together },
    { cow: 133, disease: 'Mastitis', drug: 'Udrelin 24', started: -14, behind: 1, areas: ['Left Back'] },
    { cow: 276, disease: 'Lameness', drug: 'Easymove Once', started: -10, behind: 3 },
    {
      cow: 322,
      disease: 'Mastitis',
      drug: 'Quartamast Forte',
      started: -9,
      areas: ['Left Front', 'Right Front'],
      but: { extendWhpBy24Hrs: 'Yes' },
    },
    // Her first treatment alone would let her back into the vat, the second does not.
    { cow: 87, disease: 'Lameness', drug: 'Easymove Once', started: -9, behind: 2 },
    { cow: 340, disease: 'Metritis', drug: 'Pennaflow 300', started: -20 },
    {
      cow: 112,
      disease: 'Mastitis',
      drug: 'Clarivane LC',
      started: -160,
      areas: ['Left Front'],
      but: { threeTitter: 'No' },
    },
    {
      cow: 64,
      disease: 'Mastitis',
      drug: 'Udrelin 24',
      started: -90,
      areas: ['Right Back'],
      but: { threeTitter: 'Yes' },
    },
    { birthId: 'KBWD-21-143', disease: 'Pneumonia', drug: 'Ceftoran RTU', started: -3 },
    {
      birthId: 'TFL-22-8',
      disease: 'Other',
      drug: 'Easymove Once',
      started: -40,
      but: { otherDiseaseDetail: 'Swollen hock', drug: { name: 'Other' }, otherDrugDetail: 'Cold hosing' },
    },
    {
      cow: 371,
      disease: 'Down Cow',
      drug: 'Calcimag Plus',
      started: -30,
      but: { status: 'Buried on Farm', otherOutcomeDate: halfDay(-28), ageOfCowAtDeath: '24 Months +' },
    },
    {
      cow: 28,
      disease: 'Lameness',
      drug: 'Tolvarin LA',
      started: -24,
      but: { status: 'Culled', otherOutcomeDate: day(-4), ageOfCowAtDeath: '24 Months +' },
    },
    {
      cow: 402,
      disease: 'Mastitis',
      drug: 'Udrelin 24',
      started: -60,
      but: { status: 'Sold', otherOutcomeDate: day(-20) },
    },
    {
      cow: 219,
      disease: 'Mastitis',
      drug: 'Clarivane LC',
      started: -50,
      but: { status: 'Dried Off', otherOutcomeDate: day(-18) },
    },
    {
      cow: 230,
      disease: 'Injury',
      drug: 'Febralon 50',
      started: -70,
      but: { status: 'Other', otherOutcomeDate: day(-30), otherOutcomeDetail: 'Moved to house cow' },
    },
    // It began as a sick animal's record.
    {
      cow: 254,
      disease: 'Retained Membranes',
      drug: 'Metrovane Wash',
      started: -1,
      open: true,
      but: { outcome: 'Treatment Added', outcomeDate: day(-1), observedDate: day(-2), separationDate: null },
    },
    {
      birthId: 'KBWD-20-77',
      disease: 'Mastitis',
      drug: 'Clarivane LC',
      started: -12,
      but: { externalProvider: 'MINDA Live' },
    },
    { cow: 157, disease: 'Bloat', drug: 'Ketolift Drench', started: -6, but: { active: false } },
  ];
}

/**
 * Each drug has to be one that `drugNamed` knows. Two of the ten pairs are for Mastitis, and
 * `herdTreatments` compares with exactly that spelling to add a quarter.
 */
const ailments: [disease: string, drug: string][] = [
  ['Mastitis', 'Clarivane LC'],
  ['Mastitis', 'Quartamast Forte'],
  ['Lameness', 'Tolvarin LA'],
  ['Lameness', 'Easymove Once'],
  ['Footrot', 'Ceftoran RTU'],
  ['Metritis', 'Metrovane Wash'],
  ['Milk Fever', 'Calcimag Plus'],
  ['Ketosis', 'Ketolift Drench'],
  ['Non-cycling', 'Cyclorin'],
  ['Injury', 'Febralon 50'],
];
const quarters = ['Left Front', 'Left Back', 'Right Front', 'Right Back'];

/** A herd's treatments of the last days, evenly spread, each given as planned. */
export function herdTreatments(
  calendar: Calendar,
  farm: number,
  count: number,
  days: number,
  user: User,
): ServerRecord[] {
  const chance = new Chance(`herd of ${farm}`);
  // Up to about 400 treatments the cow numbers span 500 to 600, and beyond that a quarter of the
  // count. With 180 treatments some cows therefore come up more than once.
  return Array.from({ length: count }, (_, index) => {
    const [disease, drug] = chance.oneOf(ailments);
    // Counts half days, from the oldest to the latest. With 180 treatments in 700 days, index 0
    // gives -1401, index 90 gives -701 and index 179 gives -8 - 1 = -9. The final -1 keeps a start
    // in the past even when the rest rounds to 0.
    const started = Math.round(-2 * days * (1 - index / count)) - 1;
    const areas = disease === 'Mastitis' ? [chance.oneOf(quarters)] : [];
    // Numbers from 500 on, so that no cow here is one of those above.
    const cow = chance.between(500, 500 + Math.max(100, Math.round(count / 4)));
    // The word `history` keeps these names apart from the `case` names, as farm 10234 has both
    // with the same indexes.
    return animalTreatment(calendar, farm, `history ${index}`, { cow, disease, drug, started, areas }, user);
  });
}

function animalTreatment(
  calendar: Calendar,
  farm: number,
  name: string,
  { cow, birthId, disease, drug: drugName, areas = [], but, ...course }: Case,
  user: User,
): ServerRecord {
  const drug = drugNamed(drugName);
  const fullName = `treatment ${farm} ${name}`;
  // The course is worked out from the drug that the case names, before `but` is applied. An
  // exception changes the fields that are sent, but not the doses or dates calculated here.
  const soFar = courseSoFar(calendar, course, drug, fullName, user);
  // Later entries win. The course may replace the plan and the defaults, and `but` replaces
  // anything: `active: false` makes a removed record, `extendWhpBy24Hrs: 'Yes'` beats the 'No'
  // above it, and `drug: { name: 'Other' }` is sent although the course was that of Easymove Once.
  // It has to stay last.
  return {
    externalGUID: guidOf(fullName),
    active: true,
    animalKestrow: {
      farm: { id: null, idFarmLogical: farm },
      animal: { animalCode: cow === undefined ? null : String(cow), birthId: birthId ?? null },
    },
    affectedAreas: areas,
    disease: { name: disease },
    ...planOf(drug),
    extendWhpBy24Hrs: 'No',
    administeredBy: 'Farm',
    ...soFar,
    treatmentDefaultsLastUpdatedDate: soFar['treatmentStartDate'],
    treatmentDefaultsLastUpdatedUser: user.id,
    ...but,
  };
}
