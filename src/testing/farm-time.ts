import { DateTime } from 'luxon';

import { appTimezone, type Moment } from '@/core/dates/time';

/** A time on the farm's clock: `farmTime('2024-03-05 12:00')`. A date alone means midnight. */
export function farmTime<T extends Moment = Moment>(text: string): T {
  return DateTime.fromSQL(text, { zone: appTimezone }).toMillis() as T;
}
