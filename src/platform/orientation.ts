/*
 * Reads or locks the phone's screen orientation; without a phone, the answer is `undefined` and
 * locking does nothing.
 */
import { phone } from './phone';

export async function currentOrientation(): Promise<string | undefined> {
  return (await phone?.ScreenOrientation.orientation())?.type;
}

export async function lockToPortrait(): Promise<void> {
  await phone?.ScreenOrientation.lock({ orientation: 'portrait' });
}
