/*
 * Turns the table of record kinds into one injectable object that offers each kind's definition
 * and type tag as properties. The constructor builds a definition per kind, assigns both
 * properties and then fills the map that `getDefinition` reads. A definition combines settings
 * from the kind with functions that find a record's farm, id and storage key. The migration
 * service takes the keys of its own table from these tags.
 */
import { Injectable } from '@angular/core';

import { type FeedRecord, identityOf } from './feed-object-base';
import { type FeedObjectDefinition } from './feed-object-definition';
import { type RecordKind, type RecordKindName, recordKinds } from './record-kinds';

/** Type tags that don't bear the name of their definition. */
const tagNames = {
  GENERIC_TREATMENT: 'TREATMENT',
  FERTILISER_PRODUCT_CUSTOM: 'FERTILISER_PRODUCT',
  FEED_PRODUCT_CUSTOM: 'FEED_PRODUCT',
  AGRICHEMICAL_PRODUCT_CUSTOM: 'AGRICHEMICAL_PRODUCT',
  FEED_DOCKET_READ_ONLY: 'FEED_DOCKET',
} as const;

type TagName<Name> = Name extends keyof typeof tagNames ? (typeof tagNames)[Name] : Name & string;
type Definitions = Readonly<Record<`FEED_OBJECT_${RecordKindName}`, FeedObjectDefinition>>;
/**
 * Must follow the same naming as the constructor, because the compiler doesn't check the names
 * assigned there. `GENERIC_TREATMENT`, for example, gives `FEED_OBJECT_GENERIC_TREATMENT` but
 * `OBJECT_TYPE_TREATMENT`.
 */
type TypeTags = { readonly [Name in RecordKindName as `OBJECT_TYPE_${TagName<Name>}`]: string };
type Accessors = Pick<FeedObjectDefinition, 'getFarmId' | 'getExternalObjectId'>;

export type DefinitionName = keyof Definitions;

/** The record kinds by their names, and their type tags. */
@Injectable({ providedIn: 'root' })
export class FeedDefinitionService extends (class {} as new () => Definitions & TypeTags) {
  /** The kinds that can be saved, by type tag. */
  readonly definitionMap: ReadonlyMap<string, FeedObjectDefinition>;

  constructor() {
    // The base class is empty and only cast to the typed properties, so none of them exists until
    // the loop below has assigned it.
    super();
    const names = Object.keys(recordKinds) as RecordKindName[];
    const definitions = names.map((name) => [name, this.define(name)] as const);
    for (const [name, definition] of definitions) {
      const tagName = name in tagNames ? tagNames[name as keyof typeof tagNames] : name;
      Object.assign(this, {
        [`FEED_OBJECT_${name}`]: definition,
        [`OBJECT_TYPE_${tagName}`]: definition.modelName,
      });
    }
    // The docket keeps its two properties but is left out here, so looking up its tag gives
    // `undefined`.
    this.definitionMap = new Map(
      definitions
        .filter(([name]) => name !== 'FEED_DOCKET_READ_ONLY')
        .map(([, definition]) => [definition.modelName, definition]),
    );
  }

  getDefinition(tag: string): FeedObjectDefinition | undefined {
    return this.definitionMap.get(tag);
  }

  private define(name: RecordKindName): FeedObjectDefinition {
    const kind: RecordKind = recordKinds[name];
    const getParentDetailsKeyForFarm = (farmId: number) => `feed:${kind.storedAs ?? kind.channel}:${farmId}`;
    // An entry in `unusual` replaces both accessors at once, so it has to supply both, even if one
    // is the usual one.
    const { getFarmId, getExternalObjectId } = unusual[name] ?? usual;
    return {
      modelName: kind.modelName,
      channel: kind.channel,
      methodName: kind.methods[0],
      methodNameBatch: kind.methods[1],
      apiProperty: kind.bare ? null : kind.property,
      localProperty: kind.localProperty ?? kind.property,
      manageLastUpdated: name !== 'MHC_RECORD',
      getFarmId,
      getExternalObjectId,
      getParentDetailsKeyForFarm,
      merging: kind.merging,
      settling: kind.settling,
      // Calls the local `getFarmId` rather than going through `this`, so the function also works
      // when it is detached from its definition. For the docket, the spread below must come last
      // to replace it.
      getParentDetailsKey: (record) => getParentDetailsKeyForFarm(getFarmId(record)),
      ...(name === 'FEED_DOCKET_READ_ONLY' && readOnly),
    };
  }
}

const usual: Accessors = {
  // The cast only satisfies the compiler: a record needs its farm before a key is made from it.
  getFarmId: (record) => record.farm?.idFarmLogical as number,
  getExternalObjectId: identityOf,
};

const unusual: Partial<Record<RecordKindName, Accessors>> = {
  GENERIC_TREATMENT: {
    // An animal's treatment has no farm of its own at the top level; it is reached through the
    // animal.
    getFarmId: (record) => (record as AnimalRecord).animalKestrow.farm.idFarmLogical,
    getExternalObjectId: usual.getExternalObjectId,
  },
  MHC_RECORD: {
    // The farm may be text or a number; converting it gives callers a number either way.
    // `mhcRecordPK` must be there, or this throws.
    getFarmId: (record) => Number((record as MonthRecord).mhcRecordPK!.farmID),
    // These records are identified by their date within a farm, written as a string: 1712401200000
    // becomes "1712401200000".
    getExternalObjectId: (record) => String((record as MonthRecord).mhcRecordPK?.date),
  },
};

interface AnimalRecord extends FeedRecord {
  animalKestrow: { farm: { idFarmLogical: number } };
}

interface MonthRecord extends FeedRecord {
  mhcRecordPK?: { farmID: number | string; date: number };
}

/**
 * Spread over the docket's definition, these replace the accessors that take a record. Each error
 * names the accessor that was called.
 */
const readOnly = Object.fromEntries(
  ['getFarmId', 'getParentDetailsKey', 'getExternalObjectId'].map((accessor) => [
    accessor,
    () => {
      throw new Error(`Unsupported operation ${accessor} called for FEED_OBJECT_FEED_DOCKET_READ_ONLY`);
    },
  ]),
);
