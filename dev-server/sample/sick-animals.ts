import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import type { SubjectSample } from './sample.ts';
import { personNamed } from './users.ts';

/** Animals that were seen sick or found dead, told by how many days ago that was. */
const cases: [
  cow: number,
  disease: string,
  seen: number,
  outcome: string,
  ended?: number,
  but?: ServerRecord,
][] = [
  [143, 'Lameness', 0, 'Sick'],
  [268, 'Mastitis', 1, 'Sick', undefined, { affectedAreas: ['Left Back', 'Right Back'] }],
  [77, 'Other', 5, 'Sick', undefined, { otherDiseaseDetail: 'Off her feed' }],
  [305, 'Bloat', 9, 'Recovered', 7],
  [122, 'Facial Eczema', 30, 'Dried Off', 25],
  [391, 'Non-cycling', 41, 'Sold', 33],
  [45, 'Injury', 52, 'Culled', 50, { ageOfCowAtDeath: '24 Months +' }],
  [603, 'Scours', 60, 'Buried on Farm', 60, { ageOfCowAtDeath: 'Up to Weaning' }],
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

export function sickAnimals({ day }: Calendar): SubjectSample {
  const user = personNamed('tane');
  const records = cases.map(([cow, disease, seen, outcome, ended, but]) => ({
    externalGUID: guidOf(`sick ${cow}`),
    active: true,
    animalKestrow: {
      farm: { id: null, idFarmLogical: 10234 },
      animal: { animalCode: String(cow) },
    },
    affectedAreas: [],
    disease: { name: disease },
    otherDiseaseDetail: '',
    observedDate: day(-seen),
    separationDate: seen % 2 ? day(-seen) : null,
    outcome,
    ...(ended !== undefined && { outcomeDate: day(-ended) }),
    lastUpdatedUser: user.id,
    lastUpdatedDate: day(-(ended ?? seen)),
    ...but,
  }));
  return { records: { TORV_GENERIC_TREATMENTS: records } };
}
