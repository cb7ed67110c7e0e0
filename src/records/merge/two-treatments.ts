import { pick } from '@/core/lists/pick';
import { nameOr } from '@/core/texts/chosen';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { type AnyRecord } from '@/records/feed-object-base';

import { type MergeRules, unseenAnswers } from './merging';

/*
 * The record of a sick animal becomes her treatment. Two people may do that, each with another drug, before they hear of
 * each other: these are two treatments. The first to arrive keeps the record, and the other goes on beside it. Its id follows
 * from the first one and the drug, so every phone and every open page finds it.
 */

/** What belongs to the finding: a treatment of its own has none. */
export const noFinding = {
  outcome: undefined,
  outcomeDate: undefined,
  observedDate: undefined,
  separationDate: undefined,
};
/** What was entered of the animal holds for both treatments. */
const ofAnimal = ['animalKestrow', 'observedDate', 'separationDate'] as const;

/** The id that a treatment has beside another one of the same finding. */
export function ownId(record: AnyRecord | undefined): string | undefined {
  const { externalGUID, outcome, drug, otherDrugDetail } = (record ?? {}) as Partial<AnimalTreatment>;
  const name = nameOr(drug, otherDrugDetail)?.toLowerCase();
  if (!externalGUID || outcome !== 'Treatment Added' || !name) return undefined;
  // All but the last group of the GUID stays. That becomes a hash (FNV-1a) of the name.
  let hash = 0x811c9dc5;
  for (const letter of name) hash = Math.imul(hash ^ letter.codePointAt(0)!, 0x01000193);
  return externalGUID.slice(0, 24) + (hash >>> 0).toString(16).padStart(12, '0');
}

/** The id that a treatment has beside `latest`, if that is a treatment with another drug. */
export function idBeside(latest: AnyRecord | undefined, version: AnyRecord): string | undefined {
  const [other, own] = [latest, version].map(ownId);
  return other && own !== other ? own : undefined;
}

/** The key under which the record of a version is by now, which once was `key`. */
export function currentKey(key: string, version: AnyRecord, stored: Readonly<Record<string, AnyRecord>>) {
  const beside = idBeside(stored[key], version);
  return beside && stored[beside] ? beside : key;
}

/** The id that `mine` gets beside `theirs`: they are two treatments if neither goes on from the other. */
export function idOfOther(theirs: AnyRecord, mine: AnyRecord, rules: MergeRules): string | undefined {
  const identity = idBeside(theirs, mine);
  if (!identity) return undefined;
  const unseen = unseenAnswers(theirs, mine, rules);
  const unseenEdit = (...parts: string[]) => unseen.find(({ path }) => String(path) === String(parts));
  const isCorrected = unseenEdit('drug')?.before.includes(rules.fields.valueAt(theirs, ['drug']));
  // Whoever goes on from a treatment has its doses.
  const [doses, others] = [mine, theirs].map(dosesOf);
  if (isCorrected || doses?.some((id) => others?.includes(id))) return undefined;
  const lacksDose = others && doses?.some((id) => !unseenEdit('treatmentDoses', id));
  return lacksDose || unseenEdit('outcome') ? identity : undefined;
}

/** Their ids; `undefined` if the server has left them out. */
function dosesOf(record: AnyRecord): string[] | undefined {
  const { treatmentDoses } = record as AnimalTreatment;
  return Array.isArray(treatmentDoses)
    ? treatmentDoses.flatMap((dose) => dose?.externalGUID ?? [])
    : undefined;
}

/**
 * A version of the treatment as a record of its own. It keeps `lastChanged`: others may have begun that record, too, so their
 * version is asked for before it is sent.
 */
export function asOwn<T extends AnyRecord>(version: T, externalGUID = ownId(version)): T {
  return { ...version, ...noFinding, externalGUID, id: null };
}

/** What such a treatment leaves to the first record. */
export function findingIn(treatment: AnyRecord): AnyRecord {
  const { entered, lastUpdatedDate, lastUpdatedUser } = treatment;
  const isOfAnimal = (field: string) => (ofAnimal as readonly string[]).includes(field);
  const answers = entered?.answers.filter(({ path }) => isOfAnimal(path[0])) ?? [];
  const finding = { ...pick(treatment as SickAndDiseasedRecord, ofAnimal), outcome: 'Sick' };
  return { ...finding, lastUpdatedDate, lastUpdatedUser, updatedLocally: true, entered: { answers } };
}
