import { pick } from '@/core/lists/pick';
import { sortedBy } from '@/core/lists/sorted-by';
import { type AnyRecord } from '@/records/feed-object-base';
import { type ExtendedMilkCoolingCheck, type MhcCheck, type MhcMonthData } from '@/records/mhc-month-data';
import { hasReadings, withLastReadings, withStatus } from '@/records/mhc-status';

import { comparable, type FieldPath, RecordFields } from './fields';
import { type EnteredAnswer, type MergeRules } from './merging';

type Part = Record<string, unknown>;

/** Two versions of a wash that were saved within this time are of the same one. */
const longestWash = 6 * 3_600_000;
/** The fields of a check with readings that are none. */
const noReadings = ['@c', 'type', 'status', 'lastUpdatedUser', 'lastUpdatedDate'];
const defaults: unknown[] = ['INCOMPLETE', '<4hr', false];

/**
 * Two people may each answer some of a month's checks, and each take some readings of one. So each verdict is merged on its
 * own, and so is each reading. Their paths name the check, the milking if there are any, and the field:
 * `['CLAWS', '', 'status']`, `['VAT_WASH', '', 'washEndTemp']`, `['EXTENDED_MILK_COOLING', '2 milking1', 'endTime']`.
 */
class MonthFields extends RecordFields {
  protected override pathsIn(month: AnyRecord): FieldPath[] {
    return [...super.pathsIn(month), ...checksOf(month).flatMap(answersIn)];
  }

  override valueAt(month: AnyRecord, path: FieldPath): string {
    return path.length === 1 ? super.valueAt(month, path) : answerAt(checkOf(month, path[0]), path);
  }

  override dateOf(month: AnyRecord, path: FieldPath): number {
    return checkOf(month, path[0])?.lastUpdatedDate ?? super.dateOf(month, path);
  }

  /** Each save of a check dates it later than the one before. Nobody has dated a check that is still empty. */
  override isFromBefore(month: AnyRecord, { path, date = 0 }: EnteredAnswer): boolean {
    const check = checkOf(month, path[0]);
    return !!check && (check.lastUpdatedDate ?? (answerAt(check, path) ? date : 0)) < date;
  }

  /** All of a check that `month` lacks. */
  override entriesToKeep(month: AnyRecord, version: AnyRecord): FieldPath[] {
    const missing = checksOf(version).filter(({ type }) => !checkOf(month, type));
    return missing.flatMap((check) => answersIn(check).filter((path) => answerAt(check, path)));
  }

  protected override copyValue(month: AnyRecord, path: FieldPath, version: AnyRecord): void {
    if (path.length === 1) return super.copyValue(month, path, version);
    const own = checkOf(month, path[0]);
    const other = structuredClone(checkOf(version, path[0]));
    if (!other) return;
    if (!own)
      Object.assign(month, {
        content: { ...(month as MhcMonthData).content, checks: [...checksOf(month), other] },
      });
    else if (hasReadings(own)) copyReading(own, path, other);
    else Object.assign(own, other);
  }

  /**
   * If somebody else had given the same answer before, the check keeps their date, and others know the answer by that.
   * Earlier versions of the app noted that a check or milking was changed, but not which of its readings.
   */
  override notedAnswers(month: AnyRecord): readonly EnteredAnswer[] | undefined {
    return super.notedAnswers(month)?.flatMap((noted) => {
      const [content, , type, , ...milking] = noted.path;
      if (content !== 'content')
        return { ...noted, date: noted.date && Math.min(noted.date, this.dateOf(month, noted.path)) };
      const check = checkOf(month, type);
      if (!check) return noted;
      const answers = answersIn(check).filter(([, place]) => place === milking.join(' '));
      return answers.flatMap((path) => {
        const known = (text: string) =>
          hasReadings(check) && text ? answer(JSON.parse(text)[path[2]]) : text;
        const before = noted.before.map(known);
        return before[0] === answerAt(check, path) ? [] : { ...noted, path, before };
      });
    });
  }
}

/** Two people have filled in a month before they heard of each other. */
export const monthMerging: Partial<MergeRules> = {
  fields: new MonthFields(['content', 'mhcRecordPK', 'submittedUser']),

  /** A fault that was found holds against a pass, and a reading against its removal, with a vat or alone. */
  caution: (month) => {
    const failed = checksOf(month).filter(({ status }) => status === 'COMPLETE_WITH_ISSUES');
    return failed.length + checksOf(month).reduce((sum, check) => sum + countAnswers(check), 0);
  },

  repair: (merged, months) => {
    for (const check of checksOf(merged).filter(hasReadings)) {
      const found = months.flatMap((month) => checkOf(month, check.type) ?? []);
      const versions = sortedBy(found, ({ lastUpdatedDate = 0 }) => [-lastUpdatedDate]);
      // Other apps may tick a check without readings.
      const asItCame = versions.find((version) => comparable(version) === comparable(check));
      const [later, other] = asItCame ? [asItCame] : versions;
      const stamps = pick(later, ['lastUpdatedUser', 'lastUpdatedDate']);
      const isJoined =
        other && (isExtended(check) || later.lastUpdatedDate! - other.lastUpdatedDate! < longestWash);
      Object.assign(
        check,
        isJoined ? { ...withStatus(joined(check, versions)), ...stamps } : structuredClone(later),
      );
    }
  },
};

/** A vat that only one version has comes with all its readings. A last reading goes that was taken for another duration. */
function joined(check: MhcCheck, versions: readonly MhcCheck[]): MhcCheck {
  if (!isExtended(check)) return check;
  const found = versions.filter(isExtended);
  const vats = check.vats.map((vat, index) => {
    const known = found.flatMap(({ vats }) => vats[index] ?? []);
    return known.length === 1 ? known[0] : vat;
  });
  const isAlike = (one: ExtendedMilkCoolingCheck) => answer(one.milkingTime) === answer(check.milkingTime);
  const whole = { ...check, vats };
  return found.every(isAlike) ? whole : withLastReadings(whole, found.find(isAlike));
}

function checksOf(month: AnyRecord): MhcCheck[] {
  const checks = (month as Partial<MhcMonthData>).content?.checks;
  return Array.isArray(checks) ? checks.filter((check) => typeof check === 'object' && check) : [];
}

function checkOf(month: AnyRecord, type: string): MhcCheck | undefined {
  return checksOf(month).find((check) => check.type === type);
}

function isExtended(check: MhcCheck): check is ExtendedMilkCoolingCheck {
  return Array.isArray((check as Partial<ExtendedMilkCoolingCheck>).vats);
}

const vatsOf = (check: MhcCheck) => (isExtended(check) ? check.vats : []);

/** The check itself, and its milkings. */
function partsOf(check: MhcCheck): ReadonlyMap<string, Part> {
  const milkings = vatsOf(check).flatMap((vat, index) =>
    (['milking1', 'milking2'] as const).map((name) => [`${index + 1} ${name}`, vat?.[name] ?? {}] as const),
  );
  return new Map<string, object>([['', check], ...milkings]) as Map<string, Part>;
}

function answersIn(check: MhcCheck): FieldPath[] {
  if (!hasReadings(check)) return [[check.type, '', 'status']];
  return [...partsOf(check)].flatMap(([place, part]) => {
    const fields = Object.keys(part).filter((field) => !noReadings.includes(field));
    return fields.map((field) => [check.type, place, field]);
  });
}

function answerAt(check: MhcCheck | undefined, [, place, field]: FieldPath): string {
  if (!check) return '';
  if (!hasReadings(check)) return comparable({ ...check, type: '', status: given(check.status) });
  const value = partsOf(check).get(place)?.[field];
  return Array.isArray(value) ? String(value.slice(1).length || '') : answer(value);
}

/** The defaults stand there before anybody has answered. */
const given = (value: unknown) => (defaults.includes(value) ? '' : value);
const answer = (value: unknown) => comparable(given(value));

function countAnswers(check: MhcCheck, place = ''): number {
  return answersIn(check).filter((path) => path[1].startsWith(place) && answerAt(check, path)).length;
}

/** A vat that `own` lacks comes as a whole. One that `other` lacks goes with the last reading that its remover has known. */
function copyReading(own: MhcCheck, [, place, field]: FieldPath, other: MhcCheck): void {
  const [vats, known] = [vatsOf(own), vatsOf(other)];
  const part = partsOf(own).get(place);
  if (!part || field === 'vats') vats.push(...known.slice(vats.length));
  else part[field] = partsOf(other).get(place)?.[field];
  if (field !== 'vats' && parseInt(place) !== vats.length) return;
  while (vats.length > known.length && !countAnswers(own, `${vats.length} `)) vats.pop();
}
