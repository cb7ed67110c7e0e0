/*
 * Builds a question dialog from its inputs and closes it with an answer object, or with undefined
 * where the user backs out. The date shown goes through two steps: proposed works out a moment
 * from the inputs and the clock, and date puts the user's own choice before it. Both the confirm
 * button and the answer read date, so what is shown is what is returned. The optional parts of the
 * answer are there only if the question asked for them.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { ModalCardComponent } from '@/components/modal-card/modal-card.component';
import { proposedWhen, WhenDoneComponent } from '@/components/when-done/when-done.component';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import { Clock } from '@/core/dates/clock';
import { followClock } from '@/core/dates/follow-clock';
import { dayOf, type HalfDay, halfDayOfDate, type Moment } from '@/core/dates/time';
import type { Message } from '@/core/texts/markup';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';

/**
 * Stands in as the upper limit where the caller gives no maxDate.
 */
const endOfTime = Date.UTC(3000, 0, 1);

/** Asks a question, and optionally for a date and a yes or no. */
@Component({
  selector: 'page-confirm-modal',
  imports: [
    DateAmPmDisplayComponent,
    MarkedTextComponent,
    ModalCardComponent,
    WhenDoneComponent,
    YesNoComponent,
  ],
  template: `
    <app-modal-card [modalTitle]="modalTitle()">
      @if (modalMessage(); as message) {
        <p><app-marked-text [text]="message" /></p>
      }
      @if (isPlannedDate()) {
        <app-when-done
          [planned]="proposed()"
          [value]="date()"
          [minDate]="minDate()"
          [maxDate]="isFromToday(maxDate()) ? 'today' : maxDate()"
          (valueChange)="chosen.set($event)"
        />
      } @else if (showDate()) {
        <app-date-ampm-display
          label="Date"
          [value]="date()"
          [minDate]="minDate()"
          [maxDate]="isFromToday(maxDate()) ? 'today' : maxDate()"
          [showAmPm]="showAmPm()"
          (valueChange)="chosen.set($event)"
        />
      }
      @if (showThreeTitter()) {
        <app-yes-no label="Mark as a 3 Titter" [(value)]="isThreeTitter" />
      }
      @if (confirmText(); as text) {
        <button class="button" [disabled]="showDate() && !date()" (click)="confirm()">{{ text }}</button>
      }
      @if (cancelText(); as text) {
        <button class="link" (click)="decline()">{{ text }}</button>
      }
    </app-modal-card>
  `,
})
export class ConfirmModalPage extends Page {
  readonly modalTitle = input<string>();
  readonly modalMessage = input<Message>();
  readonly confirmText = input<string>();
  readonly cancelText = input<string>();
  readonly showDate = input(false);
  readonly showAmPm = input(true);
  readonly showThreeTitter = input(false);
  /**
   * Picks the control that offers the planned time. It goes together with showDate: without that,
   * the button isn't held back for a missing date and the answer has no timestamp.
   */
  readonly isPlannedDate = input(false);
  readonly takesNo = input(false);
  readonly dateString = input<string>();
  /**
   * Caps the proposal that follows the clock. The default of Infinity leaves Math.min without
   * effect.
   */
  readonly expected = input<Moment>(Infinity);
  readonly selectedAmPm = input<'am' | 'pm'>();
  /**
   * A string means the morning of that day, so the whole day is allowed. A half-day passes
   * unchanged, and an absent or empty value gives 0, which is no limit in practice.
   */
  readonly minDate = input(0, { transform: (date?: string | HalfDay) => halfDay(date, false) ?? 0 });
  /**
   * Takes the afternoon of the day given, so that both halves of the last day can be chosen.
   */
  readonly maxDate = input(endOfTime, { transform: (date?: string) => halfDay(date, true) ?? endOfTime });

  /**
   * Fixed when the dialog is created, whereas now moves on. The difference tells a proposal that
   * meant the present from one that meant a certain half-day.
   */
  private readonly asked = inject(Clock).now();
  private readonly now = followClock();
  protected readonly chosen = signal<HalfDay | undefined>(undefined);
  protected readonly proposed = computed<Moment>(() => {
    const proposed = halfDay(this.dateString(), this.selectedAmPm() === 'pm');
    // If the proposed date is the present, it moves on while the dialog is open.
    if (proposed && proposed !== this.asked.halfDay) return proposed;
    // Reached without a dateString, or where it named the half-day in which the dialog opened. At
    // 15:30 this gives 12:00 with AM and PM shown, and 00:00 without, unless expected is earlier.
    return Math.min(this.showAmPm() ? this.now().halfDay : this.now().today, this.expected());
  });
  /**
   * A choice of the user wins and no longer follows the clock. For a planned date the result can
   * be undefined, when its half-day is over and the user has yet to say when it was done; the
   * confirm button stays disabled until then.
   */
  protected readonly date = computed(() => {
    const proposed = this.proposed();
    return this.chosen() ?? (this.isPlannedDate() ? proposedWhen(proposed, this.now()) : proposed);
  });
  protected readonly isThreeTitter = signal<'Yes' | 'No'>('No');
  protected readonly openModal = inject<OpenModal<'ConfirmModalPage'>>(OpenModal);

  /**
   * Compares with the day on which the dialog opened, so a limit of that day is still passed on as
   * 'today' if midnight goes by in the meantime.
   */
  protected isFromToday(date: Moment): boolean {
    return dayOf(date) === this.asked.today;
  }

  protected decline() {
    void this.openModal.close(this.takesNo() ? { choice: 'No' } : undefined);
  }

  /**
   * Spreading false adds nothing, so the keys timestamp and isThreeTitter are absent, not
   * undefined, where they weren't asked for.
   */
  protected confirm() {
    void this.openModal.close({
      choice: 'Confirm',
      ...(this.showDate() && { timestamp: this.date() }),
      ...(this.showThreeTitter() && { isThreeTitter: this.isThreeTitter() }),
    });
  }
}

/**
 * Returns undefined for an empty string and for 0 as well, which lets the callers use their
 * defaults. isPm matters only for strings, as a number is a half-day already.
 */
function halfDay(date: string | HalfDay | undefined, isPm: boolean): HalfDay | undefined {
  if (!date) return undefined;
  return typeof date === 'string' ? halfDayOfDate(date, isPm) : date;
}
