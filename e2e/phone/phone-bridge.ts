/*
 * Lets the app's pages talk to a FakePhone as if it were the native side. The bridge script posts
 * each call to callPhone, answerCall passes it to the phone, and send hands the result back to the
 * script under the same callback id. Each page load first sends an empty text, which drops the
 * listeners of the page before it.
 */
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';

import { type BrowserContext, type Page } from 'playwright-core';

import { type Options, type PhoneRefusal } from './plugin-stubs.ts';
import { type FakePhone } from './fake-phone.ts';

/** A call as the page sends it to the phone. */
interface Call {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: Options;
}

const realBridge = join(
  dirname(createRequire(import.meta.url).resolve('@capacitor/android/package.json')),
  'capacitor/src/main/assets/native-bridge.js',
);

/** Connects a fake phone to the pages of a context, through the real bridge script of the native apps. */
export async function putPhoneBehind(context: BrowserContext, phone: FakePhone): Promise<void> {
  // The binding tells which page has called, so the answer goes back to that one.
  await context.exposeBinding('callPhone', async ({ page }, text: string) => {
    if (text) await answerCall(page, phone, JSON.parse(text));
    else phone.connect(() => page.evaluate(() => document.dispatchEvent(new Event('backbutton'))));
  });
  await context.addInitScript(openLine, { platform: phone.platform, headers: phone.plugInHeaders });
  await context.addInitScript({ path: realBridge });
}

/** Runs in the page, before anything else. */
function openLine({ platform, headers }: { platform: string; headers: FakePhone['plugInHeaders'] }): void {
  const page = window as unknown as Record<string, unknown> & { callPhone(text: string): Promise<void> };
  void page.callPhone('');
  page.Capacitor = { PluginHeaders: headers };
  // Android's script posts its calls as text, the one for iOS posts objects, so the latter are
  // turned into text for the shared binding.
  if (platform === 'android') page.androidBridge = { postMessage: (call: string) => page.callPhone(call) };
  else {
    const bridge = { postMessage: (call: object) => page.callPhone(JSON.stringify(call)) };
    page.webkit = { messageHandlers: { bridge } };
  }
}

async function answerCall(page: Page, phone: FakePhone, call: Call): Promise<void> {
  const { callbackId, pluginId, methodName, options } = call;
  const reply = (result: object) => send(page, { callbackId, pluginId, methodName, ...result });
  if (pluginId === 'Console') return;
  if (methodName === 'addListener') {
    // Marked with "save", the callback stays registered in the page and can take further events.
    // Other replies use it up.
    phone.listen(pluginId, options.eventName, callbackId, (data) =>
      reply({ success: true, save: true, data }),
    );
  } else if (methodName === 'removeListener') {
    // The id in the options is that of the listener to remove, not that of this call.
    phone.stopListening(options.callbackId);
  } else {
    // A refusal becomes an unsuccessful reply, so the app's own promise is rejected with the
    // message and code.
    const result = await phone.answer(pluginId, methodName, options).then(
      (data) => ({ success: true, data }),
      ({ message, code }: PhoneRefusal) => ({ success: false, error: { message, code } }),
    );
    await reply(result);
  }
}

/** Ignores pages that were closed meanwhile. */
async function send(page: Page, result: object): Promise<void> {
  await page
    .evaluate(
      (answer) =>
        (window as unknown as { Capacitor: { fromNative(it: object): void } }).Capacitor.fromNative(answer),
      result,
    )
    .catch((error: Error) => {
      if (!/closed|destroyed|navigation/.test(error.message)) throw error;
    });
}
