import { formatDate } from '@/core/dates/format';
import { addHalfDays, type HalfDay, type Now } from '@/core/dates/time';
import { inGroups } from '@/core/lists/in-groups';

import { type AgrichemicalApplicationV2 } from '../agrichemical-application';
import { nameKey } from '../name-key';
import { type Paddock } from '../paddock';

type Withheld = Pick<AgrichemicalApplicationV2, 'appliedDate' | 'withholdingPeriod'>;

/** The half-day from which stock may graze again; `undefined` if it never had to stay off. */
export function getClearDate({ appliedDate, withholdingPeriod }: Withheld): HalfDay | undefined {
  return withholdingPeriod ? addHalfDays(appliedDate, 2 * withholdingPeriod + 1) : undefined;
}

export function isCurrentlyWithholding(spray: Withheld, { halfDay }: Pick<Now, 'halfDay'>): boolean {
  return (getClearDate(spray) ?? 0) > halfDay;
}

/** "Clear By: Sat 16 Jan 2027 AM" */
export function clearByText(clearDate: HalfDay): string {
  return `Clear By: ${formatDate(clearDate, 'ddd D MMM YYYY A')}`;
}

/**
 * The paddocks where stock may not graze yet, and from when it may. `paddocks` has removed ones, too: two people may each
 * have added the paddock that was sprayed, and one of the two been removed since.
 */
export function withheldPaddocks(
  sprays: readonly AgrichemicalApplicationV2[],
  paddocks: readonly Paddock[],
  now: Pick<Now, 'halfDay'>,
): Map<string | null, HalfDay> {
  const clearDates = new Map<string | null, HalfDay>();
  for (const spray of sprays) {
    if (!isCurrentlyWithholding(spray, now)) continue;
    const clearDate = getClearDate(spray)!;
    for (const { active, paddockExternalGUID } of spray.paddocks) {
      if (active && clearDate > (clearDates.get(paddockExternalGUID) ?? 0)) {
        clearDates.set(paddockExternalGUID, clearDate);
      }
    }
  }
  for (const [name, alike] of inGroups(paddocks, (paddock) => nameKey(paddock.name))) {
    const clearDate = Math.max(...alike.map(({ externalGUID }) => clearDates.get(externalGUID) ?? 0));
    if (!name || !clearDate) continue;
    for (const { externalGUID } of alike) clearDates.set(externalGUID, clearDate as HalfDay);
  }
  return clearDates;
}
