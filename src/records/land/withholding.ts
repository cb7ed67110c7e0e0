import { formatDate } from '@/core/dates/format';
import { addHalfDays, type HalfDay, type Now } from '@/core/dates/time';

import { type AgrichemicalApplicationV2 } from '../agrichemical-application';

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

/** The paddocks where stock may not graze yet, and from when it may. */
export function withheldPaddocks(
  sprays: readonly AgrichemicalApplicationV2[],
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
  return clearDates;
}
