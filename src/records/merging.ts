import { isAnimalTreatment, type SickAndDiseasedRecord } from './animal-treatment';
import { type FeedRecord } from './feed-object-base';
import { type WithheldCourse } from './herd-treatments/herd-treatment';
import { getEstimatedRTVDate } from './herd-treatments/withholding';

/**
 * Two phones may each change a record before they hear of each other, and only one version is left. This puts into
 * it what must not be lost of the other, and says whether there was anything.
 */
export type Merge = (left: FeedRecord, lost: FeedRecord) => boolean;

interface Course extends FeedRecord, Partial<WithheldCourse> {
  status?: string;
  returnedToVATDate?: number | null;
}

interface Checklist extends FeedRecord {
  status?: string;
  content?: { checks?: { type: string; lastUpdatedDate?: number }[] };
}

/** These are records as they are stored, before they are made whole: their lists may have holes. */
function present<T>(list: readonly T[] | null | undefined): T[] {
  return Array.isArray(list) ? list.filter((item) => !!item) : [];
}

/** A dose that was given stays on the record. One that was recorded by mistake is switched off. */
export function keepDoses(left: Course, lost: Course): boolean {
  const doses = present(left.treatmentDoses);
  const known = new Set(doses.map(({ externalGUID }) => externalGUID));
  const missing = present(lost.treatmentDoses).filter(
    ({ externalGUID }) => externalGUID && !known.has(externalGUID),
  );
  if (!missing.length) return false;
  left.treatmentDoses = [...doses, ...missing];
  keepLongerWithholding(left, lost);
  withholdAgain(left);
  return true;
}

/** The doses that were missing may be of another drug, when two people have treated a sick cow. */
function keepLongerWithholding(left: Course, lost: Course) {
  const { milkingWithholdingPeriod, milkingWithholdingType, milkingFrequency, extendWhpBy24Hrs } = lost;
  const milk = { milkingWithholdingPeriod, milkingWithholdingType, milkingFrequency, extendWhpBy24Hrs };
  if (clearDate({ ...left, ...milk }) > clearDate(left)) Object.assign(left, milk);
  const meat = lost.meatWithholdingPeriod ?? 0;
  if (meat > (left.meatWithholdingPeriod ?? 0)) left.meatWithholdingPeriod = meat;
}

/** Who returned an animal to the vat may not have known of her last dose. Then somebody has to see her once more. */
function withholdAgain(course: Course) {
  const { status, returnedToVATDate, milkingWithholdingPeriod } = course;
  if (status !== 'Completed' || !returnedToVATDate || !milkingWithholdingPeriod) return;
  if (clearDate(course) <= returnedToVATDate) return;
  course.status = 'Withholding';
  course.returnedToVATDate = null;
}

const clearDate = (course: Course) => getEstimatedRTVDate(course as WithheldCourse);

/**
 * A sick animal that was treated stays among the treatments with all that was entered there, also when another phone,
 * which didn't know, has culled or removed her: until her milk is clear, somebody has to see her.
 */
export function keepTreatment(left: FeedRecord, lost: FeedRecord): boolean {
  const wasTreated = (lost as SickAndDiseasedRecord).outcome === 'Treatment Added';
  if (!wasTreated || isAnimalTreatment(left as SickAndDiseasedRecord)) return keepDoses(left, lost);
  const { id, lastChanged, lastUpdatedUser, lastUpdatedDate, formerVersions } = left;
  Object.assign(left, lost, { id, lastChanged, lastUpdatedUser, lastUpdatedDate, formerVersions });
  return true;
}

/**
 * Each check keeps its latest answer. So a new answer has to be dated later than the one that it replaces, even on a
 * phone whose clock was set back. That the herd is dried off stays too, where the other phone says nothing of it.
 */
export function keepLatestAnswers(left: Checklist, lost: Checklist): boolean {
  const checks = new Map(present(left.content?.checks).map((check) => [check.type, check]));
  const later = present(lost.content?.checks).filter(
    ({ type, lastUpdatedDate }) => type && (lastUpdatedDate ?? 0) > (checks.get(type)?.lastUpdatedDate ?? 0),
  );
  for (const check of later) checks.set(check.type, check);
  if (later.length) left.content = { ...left.content, checks: [...checks.values()] };
  const isStatusMissing = !left.status && !!lost.status;
  if (isStatusMissing) left.status = lost.status;
  return later.length > 0 || isStatusMissing;
}
