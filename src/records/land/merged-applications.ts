import { type AgrichemicalApplicationV2 } from '../agrichemical-application';
import { type Merging } from '../merging';
import { countedOnce } from './kept-lines';
import { type LandRecord } from './land-record';
import { getClearDate } from './withholding';

/** Two people have changed an application before they heard of each other. */
export const applicationMerging: Merging = {
  until: (record) => getClearDate(record as AgrichemicalApplicationV2) ?? 0,
  settle: (merged: LandRecord, versions: readonly LandRecord[]) => {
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
export const cabinetMerging: Merging = {
  settle: (merged, versions) => {
    if (versions.some(({ active, updatedLocally }) => active && updatedLocally)) merged.active = true;
  },
};
