import { FeedDefinitionService } from '@/records/feed-definition.service';
import { type FeedObjectDefinition } from '@/records/feed-object-definition';
import { ProductCabinetEntry } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { RecordStore } from '@/server/farm-data/record-store';

import { type Device } from './device';
import { type SaidRecord } from './truth';

/** Records that belong together, and how the app's pages load, create and save them. */
export interface Kind {
  definition(kinds: FeedDefinitionService): FeedObjectDefinition;
  load(device: Device, farm: number): Promise<SaidRecord[]>;
  /** Absent where only the server makes them. */
  create?(farm: number, name: string): SaidRecord;
  /** Several only where people can save several together. */
  save(device: Device, records: SaidRecord[]): Promise<unknown>;
}

const months = [Date.UTC(2026, 6, 31, 12), Date.UTC(2026, 7, 31, 12)];

export const drenches: Kind = {
  definition: (kinds) => kinds.FEED_OBJECT_DRENCH_TREATMENT,
  load: (device) => device.get(FarmService).loadDrenchTreatments(),
  create: (farm, externalGUID) => ({ externalGUID, active: true, farm: { idFarmLogical: farm } }),
  save: (device, [record]) => device.get(FarmService).saveAndSubmitDrenchTreatment(record),
};

export const treatments: Kind = {
  definition: (kinds) => kinds.FEED_OBJECT_GENERIC_TREATMENT,
  load: (device) => device.get(FarmService).loadAnimalTreatments(),
  create: (farm, externalGUID) =>
    ({ externalGUID, active: true, animalKestrow: { farm: { idFarmLogical: farm } } }) as SaidRecord,
  save: (device, records) => {
    const farmService = device.get(FarmService);
    return records.length > 1
      ? farmService.saveAndSubmitTreatmentBatch(records)
      : farmService.saveAndSubmitTreatment(records[0]);
  },
};

export const products: Kind = {
  definition: (kinds) => kinds.FEED_OBJECT_FERTILISER_PRODUCT_CUSTOM,
  load: (device) => device.get(FarmService).loadFertiliserProductsCustom(),
  create: drenches.create,
  save: (device, [product]) => {
    const entry = new ProductCabinetEntry(product.farm!.idFarmLogical!, product.externalGUID!);
    return device.get(FarmService).saveAndSubmit({ products: [product], productCabinetEntries: [entry] });
  },
};

/** Both devices may begin the same month. */
export const hygieneChecks: Kind = {
  definition: (kinds) => kinds.FEED_OBJECT_MHC_RECORD,
  load: async (device, farm) => {
    const kind = device.get(FeedDefinitionService).FEED_OBJECT_MHC_RECORD;
    return Object.values(await device.get(RecordStore).loadRecords(kind, farm));
  },
  create: (farm, name) => ({ mhcRecordPK: { farmID: farm, date: months[name.length % 2] } }) as SaidRecord,
  save: (device, [record]) => {
    record.lastUpdatedDate = device.clock.time();
    return device.get(FarmService).saveAndSubmitMhcMonthData(record);
  },
};

export const planActions: Kind = {
  definition: (kinds) => kinds.FEED_OBJECT_FEP_ACTION,
  load: (device) => device.get(FarmService).loadFepActions(),
  save: (device, [record]) => device.get(FarmService).submitAndSaveFepAction(record),
};

export const kinds = [drenches, treatments, products, hygieneChecks, planActions];
