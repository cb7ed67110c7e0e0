import { loadDeviceRecord } from './device-record';
import { loadPlugIns } from './phone';
import { followTextSize } from './text-size';

/** Wait for this before the app starts: from then on every facility answers at once. */
export async function phoneReady(): Promise<void> {
  followTextSize();
  await loadPlugIns();
  await loadDeviceRecord().catch((error: unknown) =>
    console.error('The phone does not say what it is: ', error),
  );
}
