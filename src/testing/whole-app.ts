/*
 * Runs the complete app in a test against a fake phone and an in-process record server, and lets a
 * spec sign in, pause, resume and restart it. Calls to the phone are counted on their way through,
 * and fetch is answered by the server directly. Every step ends by waiting until the app has gone
 * quiet, so a spec can look at the page right after it. Errors don't stop the app: they gather in
 * one list, which the spec has to check itself.
 */
import { Component, ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { AppExitService } from '@/navigation/errors/app-exit.service';
import { Page } from '@/navigation/pages/page';
import { phoneReady } from '@/platform/phone-ready';
import { EulaService } from '@/server/session/eula.service';
import { ConfirmModalPage } from '@/pages/dialogs/confirm-modal.page';
import { LoginPage } from '@/pages/start/login.page';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { MyApp } from '@/shell/my-app';

import { type RecordServer } from '../../dev-server/record-server.ts';
import { type FakePhone } from '../../e2e/phone/fake-phone.ts';
import { providePages } from './pages';
import { startOnPhone } from './start-on-phone';
import { emptyDevice } from './signed-in';

/**
 * The selector matters: page() derives the name "tabs" from the element name "page-tabs".
 */
@Component({ selector: 'page-tabs', template: 'farm' })
class TabsPage extends Page {}

interface Process {
  removeAllListeners(event: string): void;
  on(event: string, listener: (fault: unknown) => void): void;
}
const { process } = globalThis as unknown as { process: Process };
const uncaught = 'unhandledRejection';
const patience = { interval: 5, timeout: 10_000 };
const injectorDestroyed = -205;

/** The whole app as a phone starts it, with the real sign-in page and stubs for the others. */
export class WholeApp {
  /** Errors that reached the global handler. */
  readonly faults: unknown[] = [];

  /**
   * Calls to the phone that have begun but not yet completed; settled() waits for zero.
   */
  private unanswered = 0;
  private before?: AppExitService;

  private constructor(readonly phone: FakePhone) {
    // Taken before the method is replaced, so the wrapper calls the original and not itself. The
    // count also goes down when a call fails, or settled() would wait forever.
    const answer = phone.answer.bind(phone);
    phone.answer = (...call) => {
      this.unanswered++;
      return answer(...call).finally(() => this.unanswered--);
    };
  }

  /** Call it once in a spec file. Signs in Sam of Willow Bend, who has seen the welcome pages. */
  static async of(server: RecordServer): Promise<WholeApp> {
    for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => undefined;
    const app = new WholeApp(await startOnPhone());
    // Earlier listeners are dropped, so an unhandled rejection ends up in the faults instead of
    // with whoever listened before.
    process.removeAllListeners(uncaught);
    process.on(uncaught, app.note);
    vi.stubGlobal('requestIdleCallback', (work: () => void) => setTimeout(work));
    vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) =>
      Response.json(await server.handle(url, JSON.parse(body))),
    );
    await emptyDevice();
    await app.start();
    // This needs a started app, because start() resets the test module and with it the services
    // that TestBed hands out.
    await TestBed.inject(EulaService).acceptEula(502);
    await TestBed.inject(SessionStorageService).saveValue('appVersionFootprint:502', ['1.52.0']);
    await app.signIn();
    return app;
  }

  /** Starts the app, also again after it was closed. */
  async start() {
    // The previous app still gets the phone's events, but ignores them.
    if (this.before) this.before.userNotified = true;
    // Destroys the previous app's services. Its page is then removed from the document, or page()
    // could still find it.
    TestBed.resetTestingModule();
    document.body.replaceChildren();
    // TestBed would otherwise rethrow the app's errors; here they only reach the handler that
    // notes them.
    TestBed.configureTestingModule({
      rethrowApplicationErrors: false,
      providers: [
        providePages({
          LoginPage: { LoginPage },
          TabsPage: { TabsPage } as never,
          ConfirmModalPage: { ConfirmModalPage },
        }),
        { provide: ErrorHandler, useValue: { handleError: this.note } },
      ],
    });
    this.before = TestBed.inject(AppExitService);
    await phoneReady();
    document.body.append(TestBed.createComponent(MyApp).nativeElement as Element);
    await vi.waitFor(() => expect(this.page()).toBeTruthy(), patience).catch(this.note);
    await this.settled();
  }

  async resume() {
    await this.phone.pause();
    await this.phone.resume();
    await this.settled();
  }

  async signIn() {
    const form = document.querySelector('form')!;
    for (const [index, text] of ['sam', 'willow'].entries()) {
      // Fields are found by position, the user name first. Setting a value from code fires no
      // event, so the form learns of it only through the one dispatched here.
      const field = form.querySelectorAll('input')[index];
      field.value = text;
      field.dispatchEvent(new Event('input'));
    }
    form.dispatchEvent(new Event('submit', { cancelable: true }));
    await this.opened('tabs');
  }

  async opened(page: 'login' | 'tabs') {
    await vi.waitFor(() => expect(this.page()).toBe(page), patience);
    await this.settled();
  }

  /** The visible page. */
  page(): string | undefined {
    return document.querySelector('ion-nav > :last-child')?.localName.replace('page-', '');
  }

  /** Completes when the app makes no more plug-in calls. */
  async settled() {
    // Ends after three rounds, and a busy round starts the count again at one, so two quiet rounds
    // must follow it. Comparing the number of calls also catches one that was made and answered
    // within a round. A call that stays unanswered keeps this waiting.
    for (let quiet = 0, known = 0; quiet < 3; quiet++) {
      // A busy machine needs more than a few milliseconds.
      for (let turns = 0; turns < 50; turns++) await turn();
      await new Promise((resolve) => setTimeout(resolve, 5));
      if (this.unanswered || this.phone.calls.length > known) quiet = 0;
      known = this.phone.calls.length;
    }
  }

  /**
   * An arrow function, so it can be handed over as a listener without losing its object. Late work
   * of a closed app fails on its destroyed injector, which says nothing about the running app and
   * is left out.
   */
  private readonly note = (fault: unknown) => {
    const isOfClosedApp = (fault as { code?: number }).code === injectorDestroyed;
    if (!isOfClosedApp) this.faults.push(fault);
  };
}

const channel = new MessageChannel();

/** Lets pending tasks run once. */
function turn(): Promise<unknown> {
  // The message arrives as a new task, after those already queued for the port. Wait for one turn
  // before starting the next: the handler is shared, and a second call would replace the first
  // one's.
  return new Promise((resolve) => {
    channel.port1.onmessage = resolve;
    channel.port2.postMessage(null);
  });
}
