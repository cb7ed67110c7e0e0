/*
 * Collects one dose and hands it back to the opener; nothing is stored here. The proposed half-day
 * runs from `date` and the ticking clock through `planned` into `administeredDate`, where a choice
 * made in the form takes precedence. That one computed value feeds the picker, the duplicate hint
 * and the result, so the three can't disagree. Give closes the modal with a dosage, while Cancel
 * closes it without an argument.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { ByWhomComponent } from '@/components/by-whom/by-whom.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { proposedWhen, WhenDoneComponent } from '@/components/when-done/when-done.component';
import { Clock } from '@/core/dates/clock';
import { followClock } from '@/core/dates/follow-clock';
import { type HalfDay } from '@/core/dates/time';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';
import { UserSessionService } from '@/server/session/user-session.service';

/** Asks when and by whom a dose was given, with notes. */
@Component({
  selector: 'page-upsert-dose-modal',
  imports: [ByWhomComponent, InputTextareaComponent, WhenDoneComponent],
  host: { class: 'sheet' },
  template: `
    <header class="sheet-bar">
      <button class="link" (click)="openModal.close()">Cancel</button>
      <button class="button" [disabled]="!administeredBy() || !administeredDate()" (click)="give()">
        Give {{ doseButtonText() }}
      </button>
    </header>
    <div class="form">
      <h1 class="name">{{ treatmentItemName() }}</h1>
      <app-when-done
        [planned]="planned()"
        [value]="administeredDate()"
        [minDate]="minDate() ?? 0"
        maxDate="today"
        (valueChange)="chosen.set($event)"
      />
      <p class="hint" role="status">{{ isDosed() ? twice : '' }}</p>
      <app-by-whom label="Administered By" [(value)]="administeredBy" />
      <app-input-textarea label="Note" [required]="false" [maxLength]="noteMaxLength" [(value)]="notes" />
    </div>
  `,
})
export class UpsertDoseModalPage extends Page {
  /** The cows or the mob. */
  readonly treatmentItemName = input.required<string>();
  readonly doseButtonText = input.required<string>();
  /** When the dose was planned. */
  readonly date = input<HalfDay>();
  /**
   * Without it the template passes 0 as the lower bound.
   */
  readonly minDate = input<HalfDay>();
  /** Half-days that already have a dose. */
  readonly dosed = input<readonly HalfDay[]>([]);

  private readonly clock = inject(Clock);
  private readonly userSessionService = inject(UserSessionService);
  protected readonly openModal = inject<OpenModal<'UpsertDoseModalPage'>>(OpenModal);

  protected readonly noteMaxLength = 255;
  protected readonly administeredBy = signal('');
  protected readonly notes = signal('');
  private readonly now = followClock();
  /**
   * Stays undefined until the user picks a half-day, so that an untouched proposal can go on
   * following the clock.
   */
  protected readonly chosen = signal<HalfDay | undefined>(undefined);
  /** If the dose isn't due yet, now is proposed. */
  protected readonly planned = computed(() => {
    const { halfDay } = this.now();
    // With the current half-day at 100, a dose planned for 105 gives 100, one planned for 98 stays
    // 98, and a missing date gives 100.
    return Math.min(this.date() ?? halfDay, halfDay) as HalfDay;
  });
  protected readonly administeredDate = computed(
    () => this.chosen() ?? proposedWhen(this.planned(), this.now()),
  );
  /**
   * This only switches the hint on; the Give button stays usable for a half-day that already has a
   * dose.
   */
  protected readonly isDosed = computed(() => this.dosed().some((date) => date === this.administeredDate()));
  protected readonly twice = 'There is a dose for this half-day already. Both count as one.';

  /**
   * Going back is refused, so leaving goes through the modal's own buttons.
   */
  override canGoBack() {
    return false;
  }

  /**
   * The button is disabled while the name or the date is missing, which is what the `!` on the
   * date relies on. Empty notes become undefined, and without a session the user ID stays
   * undefined.
   */
  protected async give() {
    const session = await this.userSessionService.loadSession();
    // Read once, after the session has loaded, so that `lastChanged` and `lastUpdatedDate` carry
    // the same time.
    const now = this.clock.time();
    await this.openModal.close({
      choice: 'Confirm',
      dosage: {
        externalGUID: crypto.randomUUID(),
        active: true,
        administeredBy: this.administeredBy(),
        administeredDate: this.administeredDate()!,
        notes: this.notes() || undefined,
        lastChanged: now,
        lastUpdatedUser: session?.userID,
        lastUpdatedDate: now,
      },
    });
  }
}
