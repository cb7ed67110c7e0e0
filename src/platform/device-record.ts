/*
 * Keeps the phone's details in a module variable, which stays undefined until loadDeviceRecord has
 * finished.
 */
import { phone } from './phone';

export interface DeviceRecord {
  id: string;
  osVersion: string;
  model: string;
}

/** The phone's model and system. `undefined` in a browser. */
export let deviceRecord: DeviceRecord | undefined;

export async function loadDeviceRecord(): Promise<void> {
  if (!phone) return;
  const [{ identifier }, { osVersion, model }] = await Promise.all([
    phone.Device.getId(),
    phone.Device.getInfo(),
  ]);
  // Assigned after both calls succeed, so readers never see a half-filled record.
  deviceRecord = { id: identifier, osVersion, model };
}
