/*
 * Builds the records of sick and dead animals for the channel TORV_GENERIC_TREATMENTS. Short rows
 * tell the cow, the disease and how many days ago; sickAnimals spells each one out as a full
 * record, dated by the calendar it is given. Farms share the rows, so a record's identity comes
 * from farm and cow together.
 */
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { longKept } from './farms.ts';
import type { SubjectSample } from './sample.ts';
import { personOn } from './users.ts';

/** An animal that was seen sick or found dead, so many days ago. */
type Case = [cow: number, disease: string, seen: number, outcome: string, ended?: number, but?: ServerRecord];

/**
 * The first four also go to farm 20518, so their order counts. A cow may stand here only once, and
 * not with a number from 700 to 759: those are taken below.
 */
const cases: Case[] = [
  [143, 'Lameness', 0, 'Sick'],
  [268, 'Mastitis', 1, 'Sick', undefined, { affectedAreas: ['Left Back', 'Right Back'] }],
  [77, 'Other', 5, 'Sick', undefined, { otherDiseaseDetail: 'Off her feed' }],
  [305, 'Bloat', 9, 'Recovered', 7],
  [122, 'Facial Eczema', 30, 'Dried Off', 25],
  [391, 'Non-cycling', 41, 'Sold', 33],
  [45, 'Injury', 52, 'Culled', 50, { ageOfCowAtDeath: '24 Months +' }],
  [603, 'Scours', 60, 'Buried on Farm', 60, { ageOfCowAtDeath: 'Up to Weaning' }],
  [208, 'Lameness', 66, 'Pet Food', 63, { ageOfCowAtDeath: 'Weaned - 12 Months' }],
  [17, 'Grass Staggers', 75, 'Collected Dead', 75, { ageOfCowAtDeath: '24 Months +' }],
  [
    88,
    'Ketosis',
    80,
    'Other',
    78,
    { ageOfCowAtDeath: '12 - 24 Months', outcomeDetail: 'Kept as a nurse cow' },
  ],
];

/** More than a list shows at first. */
const recovered = Array.from({ length: 60 }, (_, index): Case => {
  // Index 2, for example, is cow 702, seen 102 days ago and recovered 97 days ago.
  const seen = 90 + 6 * index;
  return [700 + index, index % 3 ? 'Lameness' : 'Bloat', seen, 'Recovered', seen - 5];
});

/**
 * A row's last item is spread over the finished record, so it replaces defaults such as the empty
 * affectedAreas.
 */
export function sickAnimals({ day }: Calendar): SubjectSample {
  const ofFarm = (farm: number, some: Case[]) =>
    some.map(([cow, disease, seen, outcome, ended, but]) => ({
      externalGUID: guidOf(`sick ${farm} ${cow}`),
      active: true,
      animalKestrow: {
        farm: { id: null, idFarmLogical: farm },
        animal: { animalCode: String(cow) },
      },
      affectedAreas: [],
      disease: { name: disease },
      otherDiseaseDetail: '',
      observedDate: day(-seen),
      separationDate: seen % 2 ? day(-seen) : null,
      outcome,
      ...(ended !== undefined && { outcomeDate: day(-ended) }),
      lastUpdatedUser: personOn(farm).id,
      lastUpdatedDate: day(-(ended ?? seen)),
      ...but,
    }));
  const records = [
    ...[10234, ...longKept.keys()].flatMap((farm) => ofFarm(farm, [...cases, ...recovered])),
    ...ofFarm(20518, cases.slice(0, 4)),
  ];
  return { records: { TORV_GENERIC_TREATMENTS: records } };
}
