import { formatDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';
import { type Markup, pictured } from '@/core/texts/markup';
import { type FepAction } from '@/records/fep-action';

export function targetDay({ targetCompletionDate }: FepAction): string {
  return day(targetCompletionDate) || 'Not Set';
}

export function completionDay({ completionDate }: FepAction): string {
  return day(completionDate);
}

export function priorityText({ riskRating }: FepAction): string {
  return riskRating && riskRating !== 'None' ? riskRating : 'Not Set';
}

/** One to four bars. A dot stands for each of the others. */
const bars = new Map(
  ['none', 'low', 'medium', 'high', 'critical'].map((rating, reached) => [
    rating,
    [4, 8, 12, 16].map((height, bar) => `M${2 + 6 * bar} 20h1v-${bar < reached ? height : 0}h-1z`).join(''),
  ]),
);

/** `undefined` for a rating that the app doesn't know. */
export function priorityPicture({ riskRating }: FepAction, meaning?: string): Markup | undefined {
  const rating = (riskRating || 'None').toLowerCase();
  const drawing = bars.get(rating);
  return drawing ? pictured(drawing, meaning, rating === 'none' ? undefined : 'danger') : undefined;
}

function day(time: Moment | null | undefined) {
  return formatDate(time, 'ddd D MMM YYYY');
}
