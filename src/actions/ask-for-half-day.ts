import { isoDateOf } from '@/core/dates/format';
import { type HalfDay, isAfternoon, type Now } from '@/core/dates/time';

import type { Question } from '@/navigation/modals';

/**
 * The part of a question that asks when something was done: what is proposed lies neither in the future nor before
 * `earliest`, and nothing earlier can be chosen.
 */
export function askForHalfDay(expected: HalfDay | undefined, earliest: HalfDay, now: Now): Partial<Question> {
  const latest = Math.max(expected || Infinity, earliest) as HalfDay;
  const proposed = Math.max(Math.min(latest, now.halfDay), earliest);
  return {
    showDate: true,
    expected: latest,
    dateString: isoDateOf(proposed),
    selectedAmPm: isAfternoon(proposed) ? 'pm' : 'am',
    minDate: earliest,
    maxDate: isoDateOf(now.time),
  };
}
