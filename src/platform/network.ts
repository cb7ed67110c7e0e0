import { phone, unattended } from './phone';

export type ConnectionType = 'wifi' | 'cellular' | 'none' | 'unknown';

/**
 * The current connection. On a phone, "none" is certain, and "wifi" means that traffic costs nothing. A browser only
 * knows whether there is a connection, and counts it as "wifi".
 */
export async function connectionType(): Promise<ConnectionType> {
  if (!phone) return navigator.onLine ? 'wifi' : 'none';
  try {
    return (await phone.Network.getStatus()).connectionType;
  } catch (error) {
    console.warn('The phone does not say how it is connected: ', error);
    return 'unknown';
  }
}

/** Calls back when the connection changes. Returns a function that ends this. */
export function onConnectionChange(notify: (connected: boolean) => void): () => void {
  if (phone) {
    const listening = phone.Network.addListener('networkStatusChange', ({ connected }) => notify(connected));
    unattended(listening, 'watch the network');
    return () =>
      unattended(
        listening.then((listener) => listener.remove()),
        'leave the network alone',
      );
  }
  const leaving = new AbortController();
  addEventListener('online', () => notify(true), leaving);
  addEventListener('offline', () => notify(false), leaving);
  return () => leaving.abort();
}
