import { DateTime } from 'luxon';

import { appTimezone, type Moment } from '@/core/dates/time';

/** When the farm's clock shows this: `farmTime('2024-03-05 12:00')`, or with a date alone, midnight. */
export function farmTime<T extends Moment = Moment>(text: string): T {
  return DateTime.fromSQL(text, { zone: appTimezone }).toMillis() as T;
}
