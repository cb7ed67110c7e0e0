import { kindOf, type RecordListName } from './record-lists';
import { normalise } from './normalise';

const farm = { idFarmLogical: 100 };
const lastUpdatedDate = Date.UTC(2024, 5, 3, 4);

it.each<[what: string, list: RecordListName, read: object, expected: object]>([
  [
    'a treatment of which hardly anything has come',
    'animalTreatments',
    { animalKestrow: null, treatmentDoses: null, lastUpdatedDate },
    {
      animalKestrow: { farm, animal: {} },
      affectedAreas: [],
      disease: {},
      drug: {},
      treatmentDoses: [],
      treatmentStartDate: Date.UTC(2024, 5, 3, 0),
    },
  ],
  [
    'an animal that was sold, which has no doses',
    'animalTreatments',
    { outcome: 'Sold', disease: null, outcomeDate: Date.UTC(2024, 5, 2, 15), lastUpdatedDate },
    {
      animalKestrow: { farm, animal: {} },
      affectedAreas: [],
      disease: {},
      observedDate: Date.UTC(2024, 5, 2, 12),
    },
  ],
  [
    'a spray without a date, which keeps stock off from the day on which it was saved',
    'agrichemicalApplicationsV2',
    { farm, lastUpdatedDate, withholdingPeriod: 7 },
    {
      schemaVersion: 2,
      appliedDate: Date.UTC(2024, 5, 3, 0),
      plant: { name: '' },
      paddocks: [],
      products: [],
    },
  ],
  [
    'a spray with 0 in the place of its date',
    'agrichemicalApplicationsV2',
    { appliedDate: 0, lastUpdatedDate },
    { appliedDate: Date.UTC(2024, 5, 3, 0) },
  ],
  ['a drug whose type nobody has said', 'drugCabinetEntries', {}, { type: 'RVM' }],
  [
    'a spray of 15:00, which counts from its half-day',
    'agrichemicalApplicationsV2',
    { appliedDate: Date.UTC(2024, 5, 3, 3) },
    { appliedDate: Date.UTC(2024, 5, 3, 0) },
  ],
  [
    'feed of 15:00, which counts from its day',
    'feedApplications',
    { appliedDate: Date.UTC(2024, 5, 3, 3) },
    { appliedDate: Date.UTC(2024, 5, 2, 12) },
  ],
  [
    'a treatment and its doses with their hours',
    'animalTreatments',
    {
      treatmentStartDate: Date.UTC(2024, 5, 3, 3),
      lastTreatmentDate: null,
      treatmentDoses: [null, { administeredDate: Date.UTC(2024, 5, 3, 3) }],
    },
    {
      treatmentStartDate: Date.UTC(2024, 5, 3, 0),
      lastTreatmentDate: null,
      treatmentDoses: [{ active: true, administeredDate: Date.UTC(2024, 5, 3, 0) }],
    },
  ],
  [
    'a treatment whose numbers have come as texts, and one of them unreadable',
    'animalTreatments',
    {
      treatmentStartDate: String(Date.UTC(2024, 5, 3, 3)),
      lastTreatmentDate: 'yesterday',
      milkingWithholdingPeriod: '4',
      treatmentDoses: [{ administeredDate: {} }],
    },
    {
      treatmentStartDate: Date.UTC(2024, 5, 3, 0),
      lastTreatmentDate: null,
      milkingWithholdingPeriod: 4,
      treatmentDoses: [{ active: true, administeredDate: null }],
    },
  ],
  [
    'a cow that is numbered by a number, and has no birth id',
    'animalTreatments',
    { animalKestrow: { animal: { animalCode: 12, birthId: null } } },
    { animalKestrow: { farm, animal: { animalCode: '12', birthId: null } } },
  ],
  ['a mob that is called by a number', 'drenchTreatments', { mobName: 12 }, { mobName: '12' }],
  ['a mob without a name', 'drenchTreatments', { mobName: null }, { mobName: '' }],
  [
    'a list with holes',
    'feedApplications',
    { products: [null, { amount: 3 }, 'Hay'] },
    { products: [{ active: true, amount: 3 }] },
  ],
  [
    'a spray that doesn’t say whether it or its paddock was removed',
    'agrichemicalApplicationsV2',
    { active: null, paddocks: [{ paddockExternalGUID: 'A' }, { active: false }] },
    { active: true, paddocks: [{ active: true, paddockExternalGUID: 'A' }, { active: false }] },
  ],
  [
    'a month that only its place in storage tells',
    'mhcFarmData',
    { storedUnder: '1712401200000' },
    { mhcRecordPK: { date: 1712401200000, farmID: 100 }, content: { checks: [] } },
  ],
  [
    'a paddock that names its farm',
    'paddocks',
    { farm: { idFarmLogical: 7 } },
    { farm: { idFarmLogical: 7 } },
  ],
])('makes %s whole', (_, list, read, expected) => {
  normalise(read, kindOf(list), 100);
  expect(read).toEqual({ ...read, ...expected });
});
