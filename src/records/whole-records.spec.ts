/*
 * Runs `makeWhole` on records as they might be read and checks what it has filled in. Each row
 * gives a record, the tag by which its kind is looked up, and the fields that must be there
 * afterwards. The farm id passed in is 100, so that is the farm expected wherever a record names
 * none itself.
 */
import { makeWhole } from './whole-records';

const farm = { idFarmLogical: 100 };
/**
 * 04:00 UTC on 3 June, as months count from 0. The rows that fall back on this time expect 00:00
 * UTC of that day.
 */
const lastUpdatedDate = Date.UTC(2024, 5, 3, 4);

it.each<[what: string, tag: string, read: object, expected: object]>([
  [
    'a treatment of which hardly anything has come',
    'QLApiTreatment',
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
    'a sick animal, which has no doses',
    'QLApiTreatment',
    { outcome: 'Sick', disease: null },
    { animalKestrow: { farm, animal: {} }, affectedAreas: [], disease: {} },
  ],
  [
    'a spray without a date, which keeps stock off from the day on which it was saved',
    'QLApiAgrichemicalApplicationV2',
    { farm, lastUpdatedDate, withholdingPeriod: 7 },
    { appliedDate: Date.UTC(2024, 5, 3, 0), plant: { name: '' }, paddocks: [], products: [] },
  ],
  [
    'a cow that is numbered by a number, and has no birth id',
    'QLApiTreatment',
    { animalKestrow: { animal: { animalCode: 12, birthId: null } } },
    { animalKestrow: { farm, animal: { animalCode: '12', birthId: null } } },
  ],
  ['a mob that is called by a number', 'QLApiDrenchTreatment', { mobName: 12 }, { mobName: '12' }],
  ['a mob without a name', 'QLApiDrenchTreatment', { mobName: null }, { mobName: '' }],
  [
    'a list with holes',
    'QLApiFeedApplication',
    { products: [null, { amount: 3 }] },
    { products: [{ amount: 3 }] },
  ],
  [
    'a month that only its place in storage tells',
    'QLApiMhcRecord',
    { storedUnder: '1712401200000' },
    { mhcRecordPK: { date: 1712401200000, farmID: 100 }, content: { checks: [] } },
  ],
  [
    'a paddock that names its farm',
    'QLApiPaddock',
    { farm: { idFarmLogical: 7 } },
    { farm: { idFarmLogical: 7 } },
  ],
])('makes %s whole', (_, tag, read, expected) => {
  makeWhole(read, tag, 100);
  // `makeWhole` changes `read` in place, so the spread already holds the filled fields, and a row
  // has to name just those it is about.
  expect(read).toEqual({ ...read, ...expected });
});
