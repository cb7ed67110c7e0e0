import type * as PlugIns from './plug-ins';

export type PlatformName = 'android' | 'ios' | 'browser';

/** The phone's plug-ins, set before the app starts. `undefined` in a browser. */
export let phone: typeof PlugIns | undefined;

/** The native shell has put its bridge into the page before the app loads. */
export function platformName(): PlatformName {
  const bridge = (globalThis as { Capacitor?: { getPlatform?(): string } }).Capacitor;
  const name = bridge?.getPlatform?.();
  return name === 'android' || name === 'ios' ? name : 'browser';
}

export async function loadPlugIns(): Promise<void> {
  if (platformName() !== 'browser') phone = await import('./plug-ins');
}

/** For calls that nothing waits for: a failure is only logged. */
export function unattended(work: Promise<unknown> | undefined, what: string): void {
  work?.catch((error: unknown) => console.warn(`The phone did not ${what}: `, error));
}
