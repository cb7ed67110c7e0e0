import { Component, computed, inject, input, signal } from '@angular/core';

import { ByWhomComponent } from '@/components/by-whom/by-whom.component';
import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { Clock } from '@/core/dates/clock';
import { followClock } from '@/core/dates/follow-clock';
import { type HalfDay } from '@/core/dates/time';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';
import { UserSessionService } from '@/server/session/user-session.service';

/** Asks when a dose was given, by whom, and what there is to say about it. */
@Component({
  selector: 'page-upsert-dose-modal',
  imports: [ByWhomComponent, DateAmPmDisplayComponent, InputTextareaComponent],
  host: { class: 'sheet' },
  template: `
    <header class="sheet-bar">
      <button class="link" (click)="openModal.close()">Cancel</button>
      <button class="button" [disabled]="!administeredBy()" (click)="give()">
        Give {{ doseButtonText() }}
      </button>
    </header>
    <div class="form">
      <h1 class="name">{{ treatmentItemName() }}</h1>
      <app-date-ampm-display
        label="Date"
        [value]="administeredDate()"
        [minDate]="minDate() ?? 0"
        maxDate="today"
        (valueChange)="chosen.set($event)"
      />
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
  readonly minDate = input<HalfDay>();

  private readonly clock = inject(Clock);
  private readonly userSessionService = inject(UserSessionService);
  protected readonly openModal = inject<OpenModal<'UpsertDoseModalPage'>>(OpenModal);

  protected readonly noteMaxLength = 255;
  protected readonly administeredBy = signal('');
  protected readonly notes = signal('');
  private readonly now = followClock();
  protected readonly chosen = signal<HalfDay | undefined>(undefined);
  /** A dose that is given before it is due, is given now. */
  protected readonly administeredDate = computed(() => {
    const { halfDay } = this.now();
    return this.chosen() ?? (Math.min(this.date() ?? halfDay, halfDay) as HalfDay);
  });

  override canGoBack() {
    return false;
  }

  protected async give() {
    const session = await this.userSessionService.loadSession();
    const now = this.clock.time();
    await this.openModal.close({
      choice: 'Confirm',
      dosage: {
        externalGUID: crypto.randomUUID(),
        active: true,
        administeredBy: this.administeredBy(),
        administeredDate: this.administeredDate(),
        notes: this.notes() || undefined,
        lastChanged: now,
        lastUpdatedUser: session?.userID,
        lastUpdatedDate: now,
      },
    });
  }
}
