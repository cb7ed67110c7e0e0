import { inject, Injectable } from '@angular/core';

import { FeedDefinitionService } from './feed-definition.service';
import { type FeedRecord } from './feed-object-base';
import { isAllDosesGiven, lastGivenDose } from './herd-treatments/doses';
import { isTreating } from './herd-treatments/stages';
import { returnWithDose, type VaccineTreatment } from './vaccine-treatment';
import { makeWhole } from './whole-records';

/** What earlier shapes of a record hold that today's don't. */
interface EarlierRecord extends FeedRecord {
  status?: string;
  milkingWithholdingType?: string;
  administeredBy?: string;
}

type Migration = (record: EarlierRecord) => void;

/** Brings records that an earlier version of the app or the server has written to today's shape, and makes them whole. */
@Injectable({ providedIn: 'root' })
export class DataMigrationService {
  private readonly feedDefinitionService = inject(FeedDefinitionService);
  private readonly migrations: Readonly<Record<string, Migration>> = {
    [this.feedDefinitionService.OBJECT_TYPE_TREATMENT]: migrateGenericTreatment,
    [this.feedDefinitionService.OBJECT_TYPE_DRUG_CABINET_ENTRY]: takeActiveFromStatus,
    [this.feedDefinitionService.OBJECT_TYPE_DRY_COW_TREATMENT]: migrateDryCowTreatment,
    [this.feedDefinitionService.OBJECT_TYPE_DRENCH_TREATMENT]: migrateDrenchTreatment,
    [this.feedDefinitionService.OBJECT_TYPE_VACCINE_TREATMENT]: returnWhoHadTheirDose,
  };

  /** Changes the record itself, which lies with the farm, and gives it back. */
  migrateObject<T extends FeedRecord>(record: T, tag: string, farmId?: number): T {
    makeWhole(record, tag, farmId);
    this.migrations[tag]?.(record);
    return record;
  }
}

function migrateGenericTreatment(record: EarlierRecord) {
  if (record.status === 'Cleared') set(record, 'status', 'Withholding');
  if (!record.milkingWithholdingType) set(record, 'milkingWithholdingType', 'Milkings');
  if (!Object.hasOwn(record, 'active')) set(record, 'active', true);
}

function takeActiveFromStatus(record: EarlierRecord) {
  if (Object.hasOwn(record, 'active')) return;
  set(record, 'active', record.status === 'Active');
  delete record.status;
}

/** Whatever else a record may say, its period counts in days. */
function migrateDryCowTreatment(record: EarlierRecord) {
  takeActiveFromStatus(record);
  if (record.milkingWithholdingType !== 'Days') set(record, 'milkingWithholdingType', 'Days');
}

function migrateDrenchTreatment(record: EarlierRecord) {
  if (!record.administeredBy) set(record, 'administeredBy', 'Farm');
}

/** Of two phones one gave the dose and the other changed something else: the dose was kept, but not what came of it. */
function returnWhoHadTheirDose(record: EarlierRecord) {
  const vaccine = record as VaccineTreatment;
  if (isTreating(vaccine) && isAllDosesGiven(vaccine) && lastGivenDose(vaccine)) returnWithDose(vaccine);
}

/** Each load makes the same changes to thousands of records: one line tells of all that are alike. */
const told = new Set<string>();

function set<Field extends keyof EarlierRecord>(
  record: EarlierRecord,
  field: Field,
  value: EarlierRecord[Field],
) {
  const change = `${field} becomes ${value}`;
  if (!told.has(change)) console.log(`Migrating record ${record.id} and others like it: ${change}`);
  told.add(change);
  record[field] = value;
}
