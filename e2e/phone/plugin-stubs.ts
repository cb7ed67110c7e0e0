/*
 * Stands in for the native code of the plug-ins with small functions that read and change the
 * state of a FakePhone. The phone looks a stub up by plug-in and method, and passes it the options
 * and itself. A stub gives back a value or a promise, and throws PhoneRefusal to fail as a phone
 * would. The names in the table also become the list of plug-ins that the page sees, so a method
 * added here is offered to the app at once.
 */
import { type FakePhone } from './fake-phone.ts';

// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Options = Record<string, any>;
type Answer = (options: Options, phone: FakePhone) => unknown;

/**
 * The code travels to the page beside the message, so the app can tell one failure from another.
 */
export class PhoneRefusal extends Error {
  code?: string;

  constructor(message: string, code?: string) {
    super(message);
    this.code = code;
  }
}

const done = () => undefined;
const fileMissing = 'OS-PLUG-FILE-0008';

/** The native half of each plug-in. Plug-ins that aren't listed don't exist on this phone. */
export const pluginStubs: Record<string, Record<string, Answer>> = {
  App: {
    getInfo: (_, { appVersion: version }) => ({
      name: 'Vantelle',
      id: 'nz.co.quenlow.vantelle',
      build: '1',
      version,
    }),
    getLaunchUrl: (_, phone) => (phone.launchAddress ? { url: phone.launchAddress } : undefined),
    exitApp: done,
  },
  AppLauncher: {
    // Compares the whole text, so a test must add exactly what the app will ask for to
    // installedApps.
    canOpenUrl: ({ url }, phone) => ({ value: phone.installedApps.has(url) }),
    // push returns the new length, which is at least 1, so opening succeeds for every address.
    openUrl: ({ url }, phone) => ({ completed: phone.openedAddresses.push(url) > 0 }),
  },
  CapacitorHttp: {
    get: request,
    // The method comes last, so it wins over one in the options.
    post: (options, phone) => request({ ...options, method: 'POST' }, phone),
  },
  Device: {
    getId: () => ({ identifier: '3f1c9a77' }),
    getInfo: (_, { platform }) => ({
      platform,
      operatingSystem: platform,
      ...(platform === 'ios'
        ? { osVersion: '18.5', model: 'iPhone14,2' }
        : { osVersion: '15', model: 'SM-A155F' }),
    }),
  },
  FileViewer: {
    // Keeps what follows the last slash, because files are stored under the name the app wrote:
    // ".../files/plan.pdf" is looked up as "plan.pdf". A missing file is refused.
    openDocumentFromLocalPath: ({ path }, phone) => readFile(phone, path.slice(path.lastIndexOf('/') + 1)),
  },
  Filesystem: {
    readFile: ({ path }, phone) => ({ data: readFile(phone, path) }),
    // "void" keeps the Map that set returns out of the reply.
    writeFile: ({ path, data }, { files }) => void files.set(path, data),
    deleteFile: ({ path }, phone) => {
      // Called for its refusal alone: deleting a missing file must fail, which Map.delete wouldn't
      // do.
      readFile(phone, path);
      phone.files.delete(path);
    },
    rename: ({ from, to }, phone) => {
      // Reads before it removes, so a missing source is refused with nothing changed.
      phone.files.set(to, readFile(phone, from));
      phone.files.delete(from);
    },
    getUri: ({ path }) => ({ uri: `file:///data/user/0/nz.co.quenlow.vantelle/files/${path}` }),
  },
  FirebaseAnalytics: { setEnabled: done, setUserId: done, setCurrentScreen: done, logEvent: done },
  FirebaseCrashlytics: { setEnabled: done, log: done, recordException: done, crash: done },
  FirebaseMessaging: {
    createChannel: done,
    checkPermissions: (_, { notifications }) => ({ receive: notifications }),
    requestPermissions: async (_, phone) => {
      // Android's question covers the app. Closing it without an answer counts as "denied".
      const isCovered = phone.platform === 'android' && phone.notifications !== 'granted';
      if (isCovered) await phone.pause();
      // On Android a refusal leaves room to ask again, on iOS it is final.
      const refusal = phone.platform === 'android' ? 'prompt-with-rationale' : 'denied';
      const answers = { allow: 'granted', refuse: refusal, 'close the question': 'denied' } as const;
      // Stored before the app resumes, so listeners that check the permission on return find the
      // new answer.
      phone.notifications = answers[phone.whenAskedToNotify];
      if (isCovered) await phone.resume();
      return { receive: phone.notifications };
    },
    getToken: () => ({ token: 'firebase-token' }),
    removeAllDeliveredNotifications: done,
  },
  FirebasePerformance: { setEnabled: done },
  Keyboard: { setAccessoryBarVisible: done, hide: done, show: done },
  Network: {
    getStatus: (_, { network }) => ({ connected: network !== 'none', connectionType: network }),
  },
  Preferences: {
    // An unknown key gives null, while an empty text that was stored comes back as it is.
    get: ({ key }, { preferences }) => ({ value: preferences.get(key) ?? null }),
    set: ({ key, value }, { preferences }) => void preferences.set(key, value),
    remove: ({ key }, { preferences }) => void preferences.delete(key),
  },
  ScreenOrientation: { orientation: () => ({ type: 'portrait-primary' }), lock: done },
  SecureStorage: {
    internalGetItem: ({ prefixedKey }, { secrets }) => ({ data: secrets.get(prefixedKey) ?? null }),
    internalSetItem: ({ prefixedKey, data }, { secrets }) => void secrets.set(prefixedKey, data),
    // Map.delete tells whether the key was there, so removing an unknown one reports false.
    internalRemoveItem: ({ prefixedKey }, { secrets }) => ({ success: secrets.delete(prefixedKey) }),
  },
  SiblingApp: {
    open: ({ address, androidPackage }, phone) => {
      // Checked before the address is logged, so openedAddresses holds no attempt that failed
      // here.
      if (!phone.installedApps.has(androidPackage))
        throw new PhoneRefusal('The app does not take the address');
      phone.openedAddresses.push(address);
    },
  },
  SplashScreen: { hide: done },
  StatusBar: { setOverlaysWebView: done, setBackgroundColor: done, setStyle: done },
};

function readFile({ files }: FakePhone, name: string): string {
  const data = files.get(name);
  // Compares with undefined, since an empty file is a file too.
  if (data === undefined) throw new PhoneRefusal(`'${name}' does not exist`, fileMissing);
  return data;
}

/** A native request: a browser's rules about origins don't apply. */
async function request(
  { url, method = 'GET', headers, data, responseType, readTimeout }: Options,
  phone: FakePhone,
) {
  // Only "none" cuts the connection; "unknown" still lets requests through.
  if (phone.network === 'none') throw new PhoneRefusal('Unable to resolve host', 'UnknownHostException');
  // With a recordServer, scheme, host and port are exchanged while path and query stay. Data is
  // sent as JSON, and the request is given up after readTimeout or else 60 seconds. An error
  // status doesn't throw: it is returned like any other.
  const answer = await fetch(
    phone.recordServer ? url.replace(/^https?:\/\/[^/]+/, phone.recordServer) : url,
    {
      method,
      headers,
      body: data && JSON.stringify(data),
      signal: AbortSignal.timeout(readTimeout ?? 60_000),
    },
  );
  const bytes = new Uint8Array(await answer.arrayBuffer());
  const text = () => new TextDecoder().decode(bytes);
  const isJson = answer.headers.get('Content-Type')?.includes('application/json');
  // The content type decides first: JSON is parsed even if a blob was asked for. Other blobs
  // become base64, and the rest is text.
  const body = isJson ? JSON.parse(text()) : responseType === 'blob' ? base64(bytes) : text();
  return { status: answer.status, headers: Object.fromEntries(answer.headers), url: answer.url, data: body };
}

/** With line breaks, as on Android. */
function base64(bytes: Uint8Array): string {
  // btoa takes characters up to code 255, so each byte is made into one character first.
  const text = btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
  // Breaks after each full 76 characters: 100 become a line of 76 and one of 24.
  return text.replace(/.{76}/g, '$&\n');
}
