import { halfDayOf } from '@/core/dates/time';

import { type AgrichemicalApplication, type AgrichemicalApplicationV2 } from './agrichemical-application';
import { type AnimalTreatment, isAnimalTreatment, type SickAndDiseasedRecord } from './animal-treatment';
import { type DrenchTreatment } from './drench-treatment';
import { type DrugCabinetEntry } from './drug-cabinet-entry';
import { type DryCowTreatment } from './dry-cow-treatment';
import { type FeedApplication } from './feed-application';
import { type FeedDocket } from './feed-docket';
import { type FeedRecord } from './feed-object-base';
import { type FepAction } from './fep-action';
import { type FertiliserApplication } from './fertiliser-application';
import { type HerdTreatment } from './herd-treatments/herd-treatment';
import { type MobTreatment } from './herd-treatments/mob';
import { type MhcMonthData } from './mhc-month-data';
import { type Paddock } from './paddock';
import { type PaddockNote } from './paddock-note';
import { type Product, type ProductCabinetEntry } from './products';
import { type RecordKindName, recordKinds } from './record-kinds';
import { type TeatSalveTreatment } from './teat-salve-treatment';
import { type VaccineTreatment } from './vaccine-treatment';

/** A number that can be told from the rest of the record, or from the farm that it lies with. */
type Told = (record: FeedRecord, farmId?: number) => number | undefined;
/** What stands for a text, a list, a part or a number that is missing. Of some texts only the type is put right. */
type Blank = '' | 'if any' | readonly [] | Told | { readonly [field: string]: Blank };
type Blanks<T = Record<string, unknown>> = { readonly [Field in keyof T]?: Blank };

/** Texts that may well be missing. */
const texts = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, 'if any'])) as Record<Name, 'if any'>;

const farm = { idFarmLogical: (_: FeedRecord, farmId?: number) => farmId };
const its = <T extends FeedRecord>(blanks: Blanks<T>): Blanks => ({ farm, ...blanks });

const sickAnimal: Blanks<SickAndDiseasedRecord> = {
  animalKestrow: { farm, animal: texts('animalCode', 'birthId') },
  affectedAreas: [],
  disease: texts('name'),
  ...texts('otherDiseaseDetail'),
};
/** Too late rather than too early: milk is withheld, and stock kept off, from here on. */
const whenSaved: Told = ({ lastUpdatedDate }) => halfDayOf(lastUpdatedDate ?? NaN);
const treatment: Blanks<HerdTreatment> = {
  drug: texts('name'),
  treatmentStartDate: whenSaved,
  ...texts('otherDrugDetail'),
};
const animalTreatment: Blanks<AnimalTreatment> = {
  ...sickAnimal,
  ...treatment,
  treatmentDoses: [],
  ...texts('notes', 'otherOutcomeDetail'),
};
const mob: Blanks<MobTreatment> = { ...treatment, mobName: '' };

const product = its<Product>({ name: '', ...texts('manufacturer', 'category') });

/**
 * What each record has once it is read. The server and earlier versions of the app leave out lists, texts and parts, or
 * make them null; they are filled in here, so that no rule and no screen has to ask.
 *
 * A new kind gets a line with what its shape promises besides its farm: `PADDOCK: its<Paddock>({ name: '' })`. Of
 * what its records may well lack, only `texts` are named.
 */
const blanks: Partial<Record<RecordKindName, Blanks | ((record: FeedRecord) => Blanks)>> = {
  GENERIC_TREATMENT: (record) =>
    isAnimalTreatment(record as AnimalTreatment) ? animalTreatment : sickAnimal,
  DRY_COW_TREATMENT: its<DryCowTreatment>({
    ...mob,
    animals: [],
    ...texts('teatSealant', 'otherTeatSealantDetail'),
  }),
  DRENCH_TREATMENT: its<DrenchTreatment>({ ...mob, animals: [], treatmentDoses: [] }),
  TEAT_SALVE_TREATMENT: its<TeatSalveTreatment>({
    ...mob,
    reasonForUse: texts('name'),
    ...texts('otherReasonForUse'),
  }),
  VACCINE_TREATMENT: its<VaccineTreatment>({ ...mob, animals: [], treatmentDoses: [] }),
  DRUG_CABINET_ENTRY: its<DrugCabinetEntry>({ drug: { name: '' }, category: { name: '' } }),
  PADDOCK: its<Paddock>({ name: '' }),
  PADDOCK_NOTE: its<PaddockNote>({ paddock: {}, notes: '' }),
  FERTILISER_APPLICATION: its<FertiliserApplication>({ product: {}, paddocks: [], ...texts('notes') }),
  FEED_APPLICATION: its<FeedApplication>({
    groupMobName: '',
    feedLocation: '',
    feedingDuration: '',
    products: [],
    ...texts('notes'),
  }),
  AGRICHEMICAL_APPLICATION: its<AgrichemicalApplication>({ appliedDate: whenSaved }),
  AGRICHEMICAL_APPLICATION_V2: its<AgrichemicalApplicationV2>({
    plant: { name: '' },
    appliedDate: whenSaved,
    paddocks: [],
    products: [],
    ...texts('otherPlantDetail', 'location', 'notes'),
  }),
  PRODUCT_CABINET_ENTRY: its<ProductCabinetEntry>({ product: {} }),
  FEED_PRODUCT_CABINET_ENTRY: its<ProductCabinetEntry>({ product: {} }),
  AGRICHEMICAL_PRODUCT_CABINET_ENTRY: its<ProductCabinetEntry>({ product: {} }),
  FERTILISER_PRODUCT_CUSTOM: product,
  FEED_PRODUCT_CUSTOM: product,
  AGRICHEMICAL_PRODUCT_CUSTOM: product,
  FEED_DOCKET_READ_ONLY: its<FeedDocket>({ items: [] }),
  FEP_ACTION: its<FepAction>({
    actionName: '',
    sourceStatus: '',
    ...texts('description', 'riskRating'),
  }),
  MHC_RECORD: {
    mhcRecordPK: { date: ({ storedUnder }) => Number(storedUnder), farmID: (_, farmId) => farmId },
    content: { checks: [] },
  } satisfies Blanks<MhcMonthData>,
};
const blanksOfTag = new Map(
  Object.entries(recordKinds).map(([name, { modelName }]) => [
    modelName as string,
    blanks[name as RecordKindName] ?? its({}),
  ]),
);

/** Fills in what a record of the tag's kind lacks; nulls in its lists go. */
export function makeWhole(record: FeedRecord, tag: string, farmId?: number): void {
  const ofKind = blanksOfTag.get(tag) ?? {};
  fill(record, typeof ofKind === 'function' ? ofKind(record) : ofKind, record, farmId);
}

/** A list has thousands of records, and nearly all are whole: only what was missing is written. */
function fill(part: object, blanks: Blanks, record: FeedRecord, farmId?: number) {
  const fields = part as Record<string, unknown>;
  for (const field in blanks) {
    const value = whole(fields[field], blanks[field]!, record, farmId);
    if (value !== fields[field]) fields[field] = value;
  }
}

function whole(value: unknown, blank: Blank, record: FeedRecord, farmId?: number): unknown {
  if (blank === '') return typeof value === 'string' ? value : String(value ?? '');
  if (blank === 'if any') return (value ?? '') === '' || typeof value === 'string' ? value : String(value);
  if (typeof blank === 'function') return typeof value === 'number' ? value : blank(record, farmId);
  if (Array.isArray(blank)) {
    if (!Array.isArray(value)) return [];
    return value.includes(null) ? value.filter((item) => item !== null) : value;
  }
  const part = typeof value === 'object' && value ? value : {};
  fill(part, blank as Blanks, record, farmId);
  return part;
}
