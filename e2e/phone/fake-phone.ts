import { pluginStubs, type Options, PhoneRefusal } from './plugin-stubs.ts';

export interface PhoneCall {
  plugIn: string;
  method: string;
  options: Options;
}

export interface PushData {
  custom_messageType?: string;
  [field: string]: unknown;
}

type Tell = (data: unknown) => void;

/**
 * Replaces the native half of all plug-ins, and logs their calls. Tests use it to do what a phone's owner does. Its
 * files, preferences and secrets stay when the app is closed.
 */
export class FakePhone {
  readonly calls: PhoneCall[] = [];
  readonly files = new Map<string, string>();
  readonly preferences = new Map<string, string>();
  readonly secrets = new Map<string, string>();
  /** Packages and URL schemes of the other apps. */
  readonly installedApps = new Set<string>();
  /** Everything that was opened outside the app: web pages, phone numbers, links into other apps. */
  readonly openedAddresses: string[] = [];
  /** The version of this app that is installed. */
  appVersion = '1.52.0';
  network: 'wifi' | 'cellular' | 'none' | 'unknown' = 'wifi';
  notifications: 'granted' | 'denied' | 'prompt' | 'prompt-with-rationale' = 'granted';
  /** The owner's reaction when the app asks to send notifications. */
  whenAskedToNotify: 'allow' | 'refuse' | 'close the question' = 'allow';
  /** Replaces the server in all native requests: "http://localhost:8101" */
  recordServer?: string;
  /** The link that has started the app. */
  launchAddress?: string;

  platform: 'android' | 'ios';
  private readonly refusals = new Map<string, PhoneRefusal>();
  private readonly refusedOnce = new Set<string>();
  private readonly listeners = new Map<string, { plugIn: string; event: string; tell: Tell }>();
  private readonly waiting: { plugIn: string; event: string; data: unknown }[] = [];
  private pressed: () => unknown = () => undefined;

  constructor(platform: 'android' | 'ios' = 'android') {
    this.platform = platform;
    if (platform === 'ios') {
      void this.tellOrKeep('FirebaseMessaging', 'apnsTokenReceived', { token: 'apple-token' });
    }
  }

  // What the owner does

  async pause(): Promise<void> {
    await this.tell('App', 'pause');
    await this.tell('App', 'appStateChange', { isActive: false });
  }

  async resume(): Promise<void> {
    await this.tell('App', 'appStateChange', { isActive: true });
    await this.tell('App', 'resume');
  }

  /** Opens a link in another app that leads to this one. */
  async openLink(url: string): Promise<void> {
    await this.tellOrKeep('App', 'appUrlOpen', { url });
    await this.resume();
  }

  /** A push message while the app is open. */
  async receivePush(data: PushData): Promise<void> {
    await this.tellOrKeep('FirebaseMessaging', 'notificationReceived', { notification: { id: '1', data } });
  }

  /** Taps a notification. If the app isn't running, it gets the message after its start. */
  async tapPush(data: PushData): Promise<void> {
    const action = { actionId: 'tap', notification: { id: '1', data } };
    await this.tellOrKeep('FirebaseMessaging', 'notificationActionPerformed', action);
    await this.resume();
  }

  async pressBack(): Promise<void> {
    await this.tell('App', 'backButton', { canGoBack: false });
    await this.pressed();
  }

  async changeNetwork(network: FakePhone['network']): Promise<void> {
    this.network = network;
    const status = { connected: network !== 'none', connectionType: network };
    await this.tell('Network', 'networkStatusChange', status);
  }

  // What a test asks

  callsTo(plugIn: string, method?: string): Options[] {
    const calls = this.calls.filter((call) => call.plugIn === plugIn && (!method || call.method === method));
    return calls.map(({ options }) => options);
  }

  /** From now on all calls of this method fail. */
  refuse(plugIn: string, method: string, message = 'The phone refuses', code?: string): void {
    this.refusals.set(`${plugIn}.${method}`, new PhoneRefusal(message, code));
  }

  /** Only the next call fails. */
  refuseOnce(plugIn: string, method: string): void {
    this.refusedOnce.add(`${plugIn}.${method}`);
  }

  /** Ends all refusals. */
  accept(): void {
    this.refusals.clear();
    this.refusedOnce.clear();
  }

  // What the bridge needs

  /** All plug-ins and their methods, as the native bridge lists them. */
  get plugInHeaders() {
    return Object.entries(pluginStubs).map(([name, operations]) => ({
      name,
      methods: [
        { name: 'addListener', rtype: 'callback' },
        { name: 'removeListener' },
        { name: 'removeAllListeners', rtype: 'promise' },
        ...Object.keys(operations).map((operation) => ({ name: operation, rtype: 'promise' })),
      ],
    }));
  }

  /** Call it when a page was loaded: removes the listeners of the previous one. */
  connect(pressed: () => unknown = () => undefined): void {
    this.listeners.clear();
    this.pressed = pressed;
  }

  async answer(plugIn: string, method: string, options: Options = {}): Promise<unknown> {
    this.calls.push({ plugIn, method, options });
    const refusal = this.refusals.get(`${plugIn}.${method}`);
    if (refusal) throw refusal;
    if (this.refusedOnce.delete(`${plugIn}.${method}`)) throw new PhoneRefusal('The phone refuses');
    return pluginStubs[plugIn]?.[method]?.(options, this);
  }

  listen(plugIn: string, event: string, callbackId: string, tell: Tell): void {
    this.listeners.set(callbackId, { plugIn, event, tell });
    const kept = this.waiting.filter((news) => news.plugIn === plugIn && news.event === event);
    for (const news of kept) {
      this.waiting.splice(this.waiting.indexOf(news), 1);
      tell(news.data);
    }
  }

  stopListening(callbackId: string): void {
    this.listeners.delete(callbackId);
  }

  async tell(plugIn: string, event: string, data: unknown = null): Promise<boolean> {
    const heard = [...this.listeners.values()].filter((it) => it.plugIn === plugIn && it.event === event);
    for (const { tell } of heard) await tell(data);
    return heard.length > 0;
  }

  /** If there is no listener yet, the first one gets the event. */
  async tellOrKeep(plugIn: string, event: string, data: unknown): Promise<void> {
    if (!(await this.tell(plugIn, event, data))) this.waiting.push({ plugIn, event, data });
  }
}
