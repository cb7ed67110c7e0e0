/*
 * Checks which farm and storage key a record gets, that kinds don't collide, and how cabinet
 * entries and client settings are named. No storage or server takes part: the functions are called
 * directly on small literals.
 */
import { clientSettingKey } from './feed-keys';
import { type AnyRecord } from './feed-object-base';
import { ProductCabinetEntry } from './products';
import { kindOf, type RecordListName, recordLists } from './record-lists';

it('knows where a record belongs', () => {
  const [treatments, months, drenches] = (
    ['animalTreatments', 'mhcFarmData', 'drenchTreatments'] as const
  ).map(kindOf);
  const treatment = { externalGUID: 'T', animalKestrow: { farm: { idFarmLogical: 1234 } } };
  // The farm's id is a string here and the date a number, the reverse of what is expected below:
  // 123 as a number, and the date as a string key.
  const month = { mhcRecordPK: { farmID: '123', date: 1712401200000 } } as AnyRecord;

  expect(treatments.getFarmId(treatment)).toBe(1234);
  expect(treatments.getParentDetailsKeyForFarm(1234)).toBe('feed:TORV_GENERIC_TREATMENTS:1234');
  expect(months.getFarmId(month)).toBe(123);
  expect(months.getExternalObjectId(month)).toBe('1712401200000');
  expect(months.getParentDetailsKeyForFarm(123)).toBe('feed:TORV_MHC_DATA:farmDetails:123');
  expect(drenches.getParentDetailsKeyForFarm(1234)).toBe('feed:TORV_DRENCH_TREATMENTS:1234');
  expect(drenches.channel).toBe('TORV_DRENCHES_TREATMENTS');
});

it('has a name, a channel and a place of its own for each kind', () => {
  // Several lists share a kind, such as `paddocks` and `allPaddocks`. Without the `Set`, its names
  // would count as duplicates.
  const kinds = [...new Set((Object.keys(recordLists) as RecordListName[]).map(kindOf))];
  const names = kinds.flatMap((kind) => [kind.modelName, kind.channel, kind.getParentDetailsKeyForFarm(1)]);
  // Keeps each name that also occurs earlier in the list, so a failure shows the clashing names
  // themselves.
  expect(names.filter((name, index) => names.indexOf(name) < index)).toEqual([]);
});

it('gives a product one place in a farm’s cabinet', () => {
  const entry = new ProductCabinetEntry(123, 'P');
  expect({ ...entry }).toEqual({
    externalGUID: '123:P',
    active: true,
    farm: { idFarmLogical: 123 },
    product: { externalGUID: 'P' },
  });
});

it.each([
  ['PracticesConfig_v1', 'PracticesConfig'],
  ['Name_v12', 'Name'],
  ['Name_v1_v2', 'Name_v1'],
  ['Name_vX', 'Name_vX'],
  ['Name', 'Name'],
])('stores the setting %s as %s', (settingType, base) => {
  expect(clientSettingKey(settingType)).toBe(`feed:CLIENT_SETTINGS:${base}`);
});
