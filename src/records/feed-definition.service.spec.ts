/*
 * Checks how a record kind is found by its type tag and how a record's farm, identity and storage
 * key are derived from it. It also pins down the ids of product cabinet entries and the keys of
 * client settings, since a changed key would no longer find what is stored under the old one.
 */
import { TestBed } from '@angular/core/testing';

import { clientSettingKey } from './feed-keys';
import { FeedDefinitionService } from './feed-definition.service';
import { type FeedRecord } from './feed-object-base';
import { ProductCabinetEntry } from './products';

describe('record kinds', () => {
  const kinds = () => TestBed.inject(FeedDefinitionService);

  it('finds a kind by its tag, but for the docket, which is only read', () => {
    // Counts the kinds that can be saved, without the docket; a new kind raises it.
    expect(kinds().definitionMap.size).toBe(20);
    expect(kinds().getDefinition('QLApiPaddock')).toBe(kinds().FEED_OBJECT_PADDOCK);
    expect(kinds().getDefinition(kinds().OBJECT_TYPE_FEED_DOCKET)).toBeUndefined();
    // A lookup in a plain object would find the inherited `toString` here; a `Map` has only its
    // own entries.
    expect(kinds().getDefinition('toString')).toBeUndefined();

    // The docket's key can still be made from a farm number. Only the accessors that take a record
    // throw.
    const dockets = kinds().FEED_OBJECT_FEED_DOCKET_READ_ONLY;
    expect(dockets.getParentDetailsKeyForFarm(7)).toBe('feed:TORV_FEED_DOCKETS:7');
    expect(() => dockets.getFarmId({})).toThrow(
      'Unsupported operation getFarmId called for FEED_OBJECT_FEED_DOCKET_READ_ONLY',
    );
  });

  it('knows where a record belongs', () => {
    const treatment = { externalGUID: 'T', animalKestrow: { farm: { idFarmLogical: 1234 } } };
    // The farm is text here and the date a number, so the expectations below show both
    // conversions: "123" becomes 123, and the date becomes a string.
    const month = { mhcRecordPK: { farmID: '123', date: 1712401200000 } } as FeedRecord;
    const drench = { externalGUID: 'D', farm: { idFarmLogical: 1234 } };

    const { FEED_OBJECT_GENERIC_TREATMENT, FEED_OBJECT_MHC_RECORD, FEED_OBJECT_DRENCH_TREATMENT } = kinds();
    expect(FEED_OBJECT_GENERIC_TREATMENT.getParentDetailsKey(treatment)).toBe(
      'feed:TORV_GENERIC_TREATMENTS:1234',
    );
    expect(FEED_OBJECT_MHC_RECORD.getFarmId(month)).toBe(123);
    expect(FEED_OBJECT_MHC_RECORD.getExternalObjectId(month)).toBe('1712401200000');
    expect(FEED_OBJECT_MHC_RECORD.getParentDetailsKey(month)).toBe('feed:TORV_MHC_DATA:farmDetails:123');
    expect(FEED_OBJECT_DRENCH_TREATMENT.getParentDetailsKey(drench)).toBe('feed:TORV_DRENCH_TREATMENTS:1234');
    expect(FEED_OBJECT_DRENCH_TREATMENT.channel).toBe('TORV_DRENCHES_TREATMENTS');
  });

  it('gives a product one place in a farm’s cabinet', () => {
    const entry = new ProductCabinetEntry(123, 'P');
    // The id joins farm and product, so adding the same product again on that farm gives the same
    // id and no second entry.
    expect({ ...entry }).toEqual({
      externalGUID: '123:P',
      active: true,
      farm: { idFarmLogical: 123 },
      product: { externalGUID: 'P' },
    });
  });
});

// Only a final "_v" with digits is cut, and only once: "Name_v1_v2" keeps its "_v1", and "Name_vX"
// stays whole.
it.each([
  ['PracticesConfig_v1', 'PracticesConfig'],
  ['Name_v12', 'Name'],
  ['Name_v1_v2', 'Name_v1'],
  ['Name_vX', 'Name_vX'],
  ['Name', 'Name'],
])('stores the setting %s as %s', (settingType, base) => {
  expect(clientSettingKey(settingType)).toBe(`feed:CLIENT_SETTINGS:${base}`);
});
