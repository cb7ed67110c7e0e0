import { type MhcReading } from '@/records/mhc-checks-config';
import { type MhcCheck } from '@/records/mhc-month-data';

/** A check of temperatures with one of them changed. It is done when each has a number, whatever that says. */
export function withReading(
  check: MhcCheck,
  inputs: readonly MhcReading[],
  { model }: MhcReading,
  value: string,
): MhcCheck {
  const readings = { ...(check as MhcCheck & Partial<Record<MhcReading['model'], string>>), [model]: value };
  const isComplete = inputs.every(({ model }) => Number.isFinite(parseFloat(readings[model] ?? '')));
  return { ...readings, status: isComplete ? 'COMPLETE' : 'INCOMPLETE' } as MhcCheck;
}

/** Whether two versions of a check say the same, whoever said it when. */
export function isSameAnswer(one: MhcCheck, other: MhcCheck): boolean {
  return answerOf(one) === answerOf(other);
}

function answerOf(check: MhcCheck): string {
  return JSON.stringify({ ...check, lastUpdatedUser: undefined, lastUpdatedDate: undefined });
}
