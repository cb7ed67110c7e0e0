import { loadDeviceRecord } from './device-record';
import { loadPlugIns } from './phone';
import { followTextSize } from './text-size';

/** Loads the plug-ins. The app starts after it. */
export async function phoneReady(): Promise<void> {
  followTextSize();
  await loadPlugIns();
  await loadDeviceRecord().catch((error: unknown) =>
    console.error('The phone does not say what it is: ', error),
  );
}
