/*
 * The entries fail by four routes: a throw in the caller's own stack, a throw from a timer after
 * `raise` has returned, a returned promise that rejects, and a call to the crash reporter.
 */
import { addToCrashLog, crash } from '@/platform/crash-reports';

/** Lets developers see how the app handles failures. */
export const failures: readonly { name: string; raise: () => unknown }[] = [
  { name: 'Read From Null', raise: readFromNull },
  { name: 'Read From Null Later', raise: () => void setTimeout(readFromNull) },
  { name: 'Fail Unattended', raise: () => Promise.reject(new Error('A promise failed, as a test')) },
  {
    name: 'Throw an Error',
    raise: () => {
      throw new Error('An error was thrown, as a test');
    },
  },
  {
    name: 'Simulate Native Crash',
    raise: () => {
      addToCrashLog('about to send a crash for testing!');
      crash('A crash, as a test');
    },
  },
];

function readFromNull() {
  // The cast only satisfies the type checker; reading the property throws a TypeError.
  return (null as unknown as Error).message;
}
