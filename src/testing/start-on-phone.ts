import { phoneReady } from '@/platform/phone-ready';

import { FakePhone } from '../../e2e/phone/fake-phone.ts';

interface Bridge {
  PluginHeaders?: FakePhone['plugInHeaders'];
  getPlatform?(): string;
  nativePromise?(plugIn: string, method: string, options?: object): Promise<unknown>;
  nativeCallback?(plugIn: string, method: string, options: Listening, tell?: (data: unknown) => void): string;
}

interface Listening {
  eventName: string;
  callbackId: string;
}

/**
 * Puts a fake phone behind the app's real plug-ins. Once in a spec file: the app's facilities keep listening to
 * the phone that they started on.
 */
export async function startOnPhone(platform: 'android' | 'ios' = 'android'): Promise<FakePhone> {
  const phone = new FakePhone(platform);
  const page = globalThis as { Capacitor?: Bridge; androidBridge?: object; webkit?: object };
  if (platform === 'android') page.androidBridge = {};
  else page.webkit = { messageHandlers: { bridge: {} } };

  let listeners = 0;
  page.Capacitor = {
    PluginHeaders: phone.plugInHeaders,
    getPlatform: () => platform,
    nativePromise: (plugIn, method, options) => phone.answer(plugIn, method, options),
    nativeCallback: (plugIn, method, { eventName, callbackId }, tell) => {
      const id = callbackId ?? String(++listeners);
      if (method === 'removeListener') phone.stopListening(id);
      else if (tell) phone.listen(plugIn, eventName, id, tell);
      return id;
    },
  };
  await phoneReady();
  return phone;
}
