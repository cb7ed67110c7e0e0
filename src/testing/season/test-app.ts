import { IMAGE_CONFIG } from '@angular/common';
import {
  type ApplicationRef,
  createComponent,
  ErrorHandler,
  runInInjectionContext,
  signal,
  type Type,
} from '@angular/core';
import { createApplication } from '@angular/platform-browser';

import { type FormDefinition } from '@/components/record-form/form-definition';
import { RecordDraft } from '@/components/record-form/record-draft';
import { type RecordFormPage } from '@/components/record-form/record-form-page';
import { Clock } from '@/core/dates/clock';
import { AppVersionService } from '@/core/device/app-version.service';
import { type Moment, nowAt } from '@/core/dates/time';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { provideFramework } from '@/navigation/framework';
import { type DoseQuestion, type ModalName, OpenModal, type Question } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo, wayTo } from '@/navigation/way-to';
import { phoneReady } from '@/platform/phone-ready';
import { type AnyRecord } from '@/records/feed-object-base';
import { FarmService } from '@/server/farm-data/farm.service';
import { QueueBackup } from '@/server/farm-data/queue-backup';
import { RefreshService } from '@/server/feed/refresh.service';
import { LogonService } from '@/server/session/logon.service';
import { IndexedDbStore } from '@/server/storage/indexed-db-store';
import { type StoredValues } from '@/server/storage/key-value-store';
import { LocalSettingsService } from '@/server/storage/local-settings.service';
import { SecureStorageService } from '@/server/storage/secure-storage.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { HttpTransport } from '@/server/transport/http-transport';
import { ApiTimestampService } from '@/shell/api-timestamp.service';
import { bootProviders } from '@/shell/boot-providers';
import { pageTable } from '@/shell/page-table';

import { createRecordServer, type RecordServer } from '../../../dev-server/record-server.ts';
import { FakeServer } from '../fake-server';
import { Screen } from './screen';

/** Adds what jsdom lacks, and turns off the log. To be called before the first app starts. */
export async function stubBrowser() {
  const silence = () => undefined;
  Object.assign(console, { log: silence, warn: silence, error: silence });
  const ResizeObserver = class {
    observe = silence;
    disconnect = silence;
  };
  vi.stubGlobal('ResizeObserver', ResizeObserver);
  await phoneReady();
}

/** The app of somebody who has signed in, on the sample farm. */
export async function startSampleApp(time: () => Moment): Promise<TestApp> {
  await stubBrowser();
  const app = new TestApp('aroha', createRecordServer({ clock: { time } }), time);
  await app.start('totara');
  return app;
}

/** Returns the result of a dialog; `undefined` for "No". */
export type Answers = (
  page: ModalName,
  params: Question & DoseQuestion,
) => object | undefined | Promise<object | undefined>;

/** The whole app on one phone, without navigation: a test opens pages itself. */
export class TestApp {
  readonly server: FakeServer;
  answers: Answers = () => undefined;
  /** Alerts, and errors that reached the global handler. */
  readonly alerts: unknown[] = [];
  /** A list that stays open from the start. */
  leftOpen!: Screen;
  private answered?: object;
  private readonly storage = new Storage();
  private app!: ApplicationRef;

  constructor(
    readonly owner: string,
    server: RecordServer,
    readonly time: () => Moment,
  ) {
    this.server = new FakeServer(server);
  }

  async start(password: string) {
    const secure = new Map<string, unknown>();
    const answer = async (page: ModalName, params: Question & DoseQuestion) => this.answers(page, params);
    const nothing = async () => undefined;
    this.app = await createApplication({
      providers: [
        provideFramework(),
        ...bootProviders,
        { provide: HttpTransport, useValue: this.server },
        { provide: SessionStorageService, useValue: this.storage },
        { provide: LocalSettingsService, useValue: this.storage },
        {
          provide: SecureStorageService,
          useValue: {
            loadValue: async (key: string) => secure.get(key) ?? null,
            saveValue: async (key: string, value: unknown) => void secure.set(key, structuredClone(value)),
            deleteValue: async (key: string) => void secure.delete(key),
          },
        },
        {
          provide: QueueBackup,
          useValue: Object.assign(new QueueBackup(), { read: async () => null, write: nothing }),
        },
        { provide: OpenModal, useValue: { close: async (answer: object) => void (this.answered = answer) } },
        { provide: Clock, useValue: { time: this.time, now: () => nowAt(this.time()) } },
        {
          provide: NavigationService,
          useValue: {
            openModal: answer,
            push: nothing,
            pageExists: () => true,
            pushPageDirectlyAtOffset: nothing,
          },
        },
        {
          provide: NavigationStack,
          useValue: { currentPage: nothing, pageOpened: nothing, pageClosed: nothing },
        },
        {
          provide: AlertService,
          useValue: { alert: async (error: unknown) => void this.alerts.push(error) },
        },
        {
          provide: SpinnerService,
          useValue: { showSpinnerSendingChanges: nothing, dismissSpinner: nothing },
        },
        {
          provide: ErrorHandler,
          useValue: { handleError: (error: unknown) => void this.alerts.push(error) },
        },
        {
          provide: IMAGE_CONFIG,
          useValue: { disableImageSizeWarning: true, disableImageLazyLoadWarning: true },
        },
      ],
    });
    await this.get(AppVersionService).initialize();
    await this.get(LogonService).logon(this.owner, password);
    this.leftOpen = await this.open(wayTo('AnimalTreatmentsListPage', {}));
    // Nothing is laid out here that could scroll.
    const content = customElements.get('ion-content')?.prototype as { scrollToPoint?: unknown } | undefined;
    if (content) content.scrollToPoint = async () => undefined;
  }

  end() {
    this.app.destroy();
  }

  get<T>(service: Type<T>): T {
    return this.app.injector.get(service);
  }

  /** Runs `work` where `inject` may be called. */
  run<T>(work: () => T): T {
    return runInInjectionContext(this.app.injector, work);
  }

  /** Resumes the app. Returns whether it could download. */
  async wake(): Promise<boolean> {
    const hasArrived = await this.get(RefreshService).refresh();
    this.get(ApiTimestampService).checkForUpdate();
    await this.settle();
    return hasArrived;
  }

  async open([name, params]: WayTo): Promise<Screen> {
    const page = createComponent(await pageClass(name), { environmentInjector: this.app.injector });
    for (const [input, value] of Object.entries(params)) page.setInput(input, value);
    this.app.attachView(page.hostView);
    await this.settle();
    return new Screen(page);
  }

  /** Opens a dialog, and taps those of these buttons that it has. Returns its answer. */
  async tapThrough(page: ModalName, params: object, ...buttons: string[]): Promise<object | undefined> {
    const dialog = await this.open([page, params] as unknown as WayTo);
    this.answered = undefined;
    for (const button of buttons) {
      dialog.tap(button);
      await this.settle();
    }
    dialog.close();
    return this.answered;
  }

  /** What a form fills in, without its page. */
  openForm<T extends AnyRecord>(kind: FormDefinition<T>, given?: T): RecordDraft<T> {
    const farm = this.get(FarmService).loadCurrentFarmSummary();
    const leave = async () => undefined;
    const page = { farm, isPageOpen: () => true, leave, leaveFor: leave } as unknown as RecordFormPage;
    return this.run(() => new RecordDraft(page, kind, signal(given)));
  }

  /** Lets the app finish loading. */
  async settle() {
    for (let turns = 0; turns < 2; turns++) {
      this.app.tick();
      await turn();
    }
    this.app.tick();
  }
}

export async function pageClass(name: string): Promise<Type<unknown>> {
  const entry = pageTable[name as keyof typeof pageTable] as unknown;
  const file = (typeof entry === 'function' ? await entry() : entry) as Record<string, Type<unknown>>;
  return file[name];
}

const channel = new MessageChannel();

/** Lets pending tasks run once. */
function turn(): Promise<unknown> {
  return new Promise((resolve) => {
    channel.port1.onmessage = resolve;
    channel.port2.postMessage(null);
  });
}

/** The app's database in memory, for speed. */
class Storage extends IndexedDbStore {
  protected logName = 'Storage';
  private readonly texts = new Map<string, string>();

  override async loadValue<T>(key: string, defaultValue: T | null = null): Promise<T> {
    return (this.read(key) ?? defaultValue) as T;
  }

  override async loadValues<T>(keys: readonly string[]): Promise<(T | null)[]> {
    return keys.map((key) => this.read(key) as T | null);
  }

  override async changeValues<T>(keys: readonly string[], change: (values: StoredValues) => T): Promise<T> {
    const values = new Map(keys.map((key) => [key, this.read(key)]));
    const changed = new Set<string>();
    const set = (key: string, value: unknown) => {
      values.set(key, value);
      changed.add(key);
    };
    const result = change({
      get: <V>(key: string) => values.get(key) as V | null,
      mayHave: () => true,
      set,
      delete: (key) => set(key, null),
    });
    for (const key of changed) this.texts.set(key, JSON.stringify(values.get(key)));
    return result;
  }

  private read(key: string): unknown {
    return JSON.parse(this.texts.get(key) ?? 'null');
  }
}
