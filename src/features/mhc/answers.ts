import { type MhcReading } from '@/records/mhc-checks-config';
import { type MhcCheck } from '@/records/mhc-month-data';

/**
 * Changes a reading of a temperature check. The check is complete when all readings are numbers, whether good or bad.
 */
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

/** Compares two versions of a check, without regard to when and by whom they were saved. */
export function isSameAnswer(one: MhcCheck, other: MhcCheck): boolean {
  return answerOf(one) === answerOf(other);
}

function answerOf(check: MhcCheck): string {
  return JSON.stringify({ ...check, lastUpdatedUser: undefined, lastUpdatedDate: undefined });
}
