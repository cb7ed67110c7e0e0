/*
 * Collects a feedback text and sends it to the server. One signal holds the text, and everything
 * else follows from it: whether the button is enabled, whether leaving needs a confirmation and
 * whether going back is allowed. Sending goes through the SaveRunner, which is given the request,
 * the tracking of a success and the steps that follow. Analytics events mark the start, the
 * failure and the completion.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ConfirmCancelComponent } from '@/components/confirm-cancel/confirm-cancel.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { KeyboardSpacerComponent } from '@/components/keyboard-spacer/keyboard-spacer.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { FeedbackService } from '@/features/support/feedback.service';
import { SaveRunner } from '@/actions/save-runner';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { NetworkService } from '@/server/network/network.service';

/**
 * Used both as the limit of the text field and in the check for the button, so the two can't drift
 * apart.
 */
const mostLetters = 1000;

@Component({
  selector: 'page-feedback',
  imports: [
    ConfirmCancelComponent,
    InputTextareaComponent,
    IonContent,
    KeyboardSpacerComponent,
    PageHeaderComponent,
  ],
  template: `
    <page-header navigationMode="back" navigationColor="primary" statusBarColor="darkText">
      APP FEEDBACK
      @if (comments()) {
        <app-confirm-cancel modalMessage="Do you want to leave without sending your feedback?" />
      }
    </page-header>
    <ion-content>
      <form class="form" (submit)="sendFeedback($event)">
        <p>
          Let us know how we can improve this app, any problems you've had, and what features you want in
          future updates.
        </p>
        <app-input-textarea label="Your feedback" [maxLength]="mostLetters" [(value)]="comments" />
        <button class="button" [disabled]="!isComplete()">Send feedback</button>
        <p class="note">To be able to submit your feedback you<br />must be connected to the internet.</p>
      </form>
      <app-keyboard-spacer />
    </ion-content>
  `,
})
export class FeedbackPage extends HiddenTabsBasePage {
  private readonly alertService = inject(AlertService);
  private readonly feedbackService = inject(FeedbackService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly networkService = inject(NetworkService);
  private readonly saveRunner = inject(SaveRunner);

  protected readonly mostLetters = mostLetters;
  protected readonly comments = signal('');
  /**
   * True for 1 to 1000 characters: an empty text and one of 1001 both disable the button. Spaces
   * and line breaks count as characters.
   */
  protected readonly isComplete = computed(() => {
    const { length } = this.comments();
    return length > 0 && length <= mostLetters;
  });

  /** False, so that neither the back key nor a link discards the text. */
  override canGoBack() {
    // An empty text lets the user go back freely. Once something is typed, the template shows
    // app-confirm-cancel in the header, which asks before the text is lost.
    return !this.comments();
  }

  protected async sendFeedback(submit: Event) {
    // Keeps the browser from submitting the form itself, which would reload the app.
    submit.preventDefault();
    // Returns before anything is tracked or sent. The text stays in the signal, so it can be sent
    // later.
    if (await this.networkService.isOfflineNow()) return this.alertService.infoOffline();
    this.gaService.trackEvent('SendFeedbackStarted');
    return this.saveRunner.run(this, {
      save: () =>
        this.feedbackService.feedbackSubmit(this.comments()).catch((failure) => {
          // Tracks the failure and throws it again. Without the rethrow the promise would resolve,
          // and the SaveRunner would take the failed request for a success.
          this.gaService.trackEvent('SendFeedbackFailed');
          throw failure;
        }),
      saved: () => this.gaService.trackEvent('SendFeedbackCompleted'),
      // The page is left only after the user has closed the thank-you message, because the alert
      // is awaited first.
      goOn: async () => {
        await this.alertService.customAlert({
          modalTitle: 'SENT',
          modalMessage: 'Thank you for your feedback.',
          okText: 'Close',
        });
        await this.leave();
      },
    });
  }
}
