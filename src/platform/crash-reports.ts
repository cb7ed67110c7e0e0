import type { StackFrame } from '@capacitor-firebase/crashlytics';

import { phone, unattended } from './phone';

export type { StackFrame };

const what = 'keep the crash report';

export function collectCrashReports(): void {
  unattended(phone?.FirebaseCrashlytics.setEnabled({ enabled: true }), what);
}

/** A line that goes with the next report. */
export function addToCrashLog(message: string): void {
  unattended(phone?.FirebaseCrashlytics.log({ message }), what);
}

export function recordError(message: string, stacktrace?: StackFrame[]): void {
  unattended(phone?.FirebaseCrashlytics.recordException({ message, stacktrace }), what);
}

/** Ends the app: the reports are sent when it next starts. */
export function crash(message: string): void {
  unattended(phone?.FirebaseCrashlytics.crash({ message }), 'end the app');
}
