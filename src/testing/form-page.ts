/*
 * Opens one form page as a real component over a fake server, with its dialog, spinner, analytics
 * and navigation services replaced by small functions. Test and page meet in three arrays: pickers
 * and confirmations take their results from the front of a queue, while messages and replacing
 * pages are recorded for the test to read. A test opens the form first, then picks or types, and
 * both of these wait until the component is stable.
 */
import { type Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type FakeServer } from './fake-server';
import { field, type } from './fields';
import { emptyDevice, signIn } from './signed-in';

/** A page with a form. A test sets the results of the pickers that its fields open. */
export class FormPage {
  /** The messages of all dialogs. */
  readonly said: string[] = [];
  /** Pages that replaced the form. */
  readonly went: [page: string, params: object][] = [];
  /**
   * Results still to be handed out, oldest first, shared by pickers, modals and confirmations. An
   * empty queue answers undefined.
   */
  private readonly picks: unknown[] = [];
  /**
   * The mocked time of the last tap in milliseconds; the first tap happens at 1,000,010,000.
   */
  private taps = 1e9;

  private constructor(
    readonly server: FakeServer,
    public fixture: ComponentFixture<unknown>,
  ) {}

  static async open(page: Type<unknown>, inputs: object = {}, prepare?: () => Promise<unknown>) {
    const done = async () => undefined;
    const server = await emptyDevice();
    // The providers below close over this object's arrays, but a component can only be created
    // after they are configured, so the fixture follows later.
    const form = new FormPage(server, undefined!);
    const go = async (_: unknown, page: string, params: object) => void form.went.push([page, params]);
    const ask = async () => form.picks.shift();
    const say = async (text: unknown) => void form.said.push(String(text));
    TestBed.configureTestingModule({
      providers: [
        {
          provide: AlertService,
          useValue: {
            info: say,
            alert: say,
            confirm: async ({ modalMessage }: { modalMessage: string }) => {
              await say(modalMessage);
              return form.picks.shift();
            },
          },
        },
        { provide: SpinnerService, useValue: { showSpinnerSendingChanges: done, dismissSpinner: done } },
        { provide: FirebaseAnalyticsService, useValue: { trackView: done, trackEvent: done } },
        {
          provide: NavigationService,
          useValue: { ask, openModal: ask, push: done, pushPageDirectlyAtOffset: go },
        },
        {
          provide: NavigationStack,
          useValue: { pageOpened: done, pageClosed: done, currentPage: done, pages: () => [] },
        },
      ],
    });
    // Both steps run before the component is created, so what they set up is there when the page's
    // constructor runs.
    await signIn();
    await prepare?.();
    form.fixture = TestBed.createComponent(page);
    for (const [input, value] of Object.entries(inputs)) form.fixture.componentRef.setInput(input, value);
    // Clears what an earlier test left in the body. The element has to be in the document to take
    // the focus that enter gives it.
    document.body.replaceChildren(form.fixture.nativeElement as Element);
    await form.fixture.whenStable();
    return form;
  }

  /** Taps a picker field, and returns `picked` as its result. A dialog may follow. */
  async pick(label: string, ...picked: unknown[]) {
    // Queued before the tap, because the tap asks for them: with two results, the picker takes the
    // first and a confirmation after it the second.
    this.picks.push(...picked);
    const box = [...(this.fixture.nativeElement as HTMLElement).querySelectorAll('label')].find((it) =>
      it.textContent.trim().startsWith(label),
    );
    // Quick taps count as one.
    const clock = vi.spyOn(performance, 'now').mockReturnValue((this.taps += 10_000));
    box!.querySelector('input')!.click();
    clock.mockRestore();
    await this.fixture.whenStable();
  }

  /** Types into a field, and leaves it. */
  async enter(label: string, text: string) {
    // Focus and blur surround the typing, so handlers that wait for the field to be left run too.
    field(this.fixture, label)!.focus();
    await type(this.fixture, label, text);
    field(this.fixture, label)!.blur();
    await this.fixture.whenStable();
  }

  /** The text in a field. */
  shown(label: string): string | undefined {
    return field(this.fixture, label)?.value;
  }
}
