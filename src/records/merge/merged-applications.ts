import { type AgrichemicalApplicationV2 } from '../agrichemical-application';
import { type MergeRules } from './merging';
import { countedOnce } from '@/records/land/kept-lines';
import { type LandRecord } from '@/records/land/land-record';
import { getClearDate } from '@/records/land/withholding';

/** Two people have changed an application before they heard of each other. */
export const applicationMerging: Partial<MergeRules> = {
  withheldUntil: (record) => getClearDate(record as AgrichemicalApplicationV2) ?? 0,
  repair: (merged: LandRecord, versions: readonly LandRecord[]) => {
    const [lines, latest] = [merged, versions.at(-1)!].map(({ paddocks }) => paddocks);
    if (!Array.isArray(lines) || !Array.isArray(latest)) return;
    const own = new Set(latest.filter(({ active }) => active).map(({ externalGUID }) => externalGUID));
    merged.paddocks = countedOnce(
      lines,
      lines.filter(({ externalGUID }) => own.has(externalGUID)),
    );
  },
};

/** A product is in the cabinet again as soon as somebody has used it, though another may have taken it out meanwhile. */
export const cabinetMerging: Partial<MergeRules> = {
  repair: (merged, versions) => {
    if (versions.some(({ active, updatedLocally }) => active && updatedLocally)) merged.active = true;
  },
};
