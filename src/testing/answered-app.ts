import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { type FormDefinition } from '@/components/record-form/form-definition';
import { RecordDraft } from '@/components/record-form/record-draft';
import { type RecordFormPage } from '@/components/record-form/record-form-page';
import { Clock } from '@/core/dates/clock';
import { type Now } from '@/core/dates/time';
import { type AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { type Topic } from '@/core/events/topics';
import { ActionRunner } from '@/actions/action-runner';
import { type RecordAction } from '@/actions/record-action';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { type DoseQuestion, type Question } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { FarmService } from '@/server/farm-data/farm.service';

import { type FakeServer } from './fake-server';
import { emptyDevice, signIn } from './signed-in';

/** The app without its screens. A test runs actions, answers their dialogs and checks the effects. */
export class AnsweredApp {
  readonly asked: { page: string; params: Question & DoseQuestion }[] = [];
  /** The published events and alerts, in order. */
  readonly news: string[] = [];
  /** What the alerts said. */
  readonly told: (string | undefined)[] = [];
  readonly counted: string[] = [];
  /** Pages that replaced another one. */
  readonly went: string[] = [];
  private readonly answers: { answer?: object; meanwhile?(): Promise<unknown> }[] = [];

  private constructor(readonly server: FakeServer) {}

  /** A test that passes its own server has to sign its user in itself. */
  static async open(now: Now, topics: readonly Topic[] = [], server?: FakeServer): Promise<AnsweredApp> {
    const app = new AnsweredApp(await emptyDevice(server));
    const answer = async (page: string, params: Question & DoseQuestion) => {
      app.asked.push({ page, params });
      const { answer, meanwhile } = app.answers.shift() ?? {};
      await meanwhile?.();
      return answer;
    };
    const go = async (_: unknown, page: string) => void app.went.push(page);
    const spinner = {
      showSpinnerSendingChanges: async () => undefined,
      dismissSpinner: async () => undefined,
    };
    const alert = async ({ userVisibleMessage }: AppError) => {
      app.news.push('alert');
      app.told.push(userVisibleMessage);
    };
    const analytics = { trackEvent: (name: string) => app.counted.push(name), trackView: () => undefined };
    TestBed.configureTestingModule({
      providers: [
        { provide: Clock, useValue: { time: () => now.time, now: () => now } },
        {
          provide: NavigationService,
          useValue: {
            openModal: answer,
            push: answer,
            pushPageDirectlyAtOffset: go,
          },
        },
        { provide: NavigationStack, useValue: {} },
        { provide: AlertService, useValue: { alert } },
        { provide: SpinnerService, useValue: spinner },
        { provide: FirebaseAnalyticsService, useValue: analytics },
      ],
    });
    if (!server) await signIn();
    for (const topic of topics) {
      TestBed.inject(EventService).subscribe(topic, () => app.news.push(topic));
    }
    return app;
  }

  /** Queues a result for the next dialog, and what happens while that is open. */
  yes(answer: object = {}, meanwhile?: () => Promise<unknown>) {
    this.answers.push({ answer: { choice: 'Confirm', ...answer }, meanwhile });
  }

  /** Closes the next dialog without a result. */
  no() {
    this.answers.push({});
  }

  /** Taps "No" in a dialog that returns it as a result. */
  answerNo() {
    this.answers.push({ answer: { choice: 'No' } });
  }

  /** The draft of a form: for a new record, for `given`, or with `isCopy` for a new one that starts from it. */
  openForm<T extends AnyRecord, Asked extends keyof T>(
    kind: FormDefinition<T, Asked>,
    given?: T,
    isCopy = false,
  ): RecordDraft<T, Asked> {
    const page = {
      farm: TestBed.inject(FarmService).loadCurrentFarmSummary(),
      isPageOpen: () => true,
      leave: async () => void this.went.push('back'),
      leaveFor: async ([page]: WayTo) => void this.went.push(page),
    };
    return TestBed.runInInjectionContext(
      () =>
        new RecordDraft(
          page as unknown as RecordFormPage,
          kind,
          signal(isCopy ? undefined : given),
          signal(given),
        ),
    );
  }

  /** From now on the server refuses all records. */
  refuse() {
    this.server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
  }

  run<T extends AnyRecord>(action: RecordAction<T>, ...records: T[]): Promise<T[] | undefined> {
    return TestBed.inject(ActionRunner).run(action, records);
  }
}
