/*
 * Collects a completion day and a name for one plan action and returns both on Complete. The day
 * starts as today and the name starts empty, which keeps the button disabled until a name is
 * there. Cancel closes without a value, so the caller can tell that nothing was completed.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { ByWhomComponent } from '@/components/by-whom/by-whom.component';
import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { followClock } from '@/core/dates/follow-clock';
import { type Day } from '@/core/dates/time';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';

/** Asks when and by whom a plan action was completed. */
@Component({
  selector: 'page-update-fep-action-status-modal',
  imports: [ByWhomComponent, DateDisplayComponent],
  host: { class: 'sheet' },
  template: `
    <header class="sheet-bar">
      <button class="link" (click)="openModal.close()">Cancel</button>
      <button class="button" [disabled]="!completedBy()" (click)="confirm()">Complete</button>
    </header>
    <div class="form">
      <h1 class="name">{{ fepActionName() }}</h1>
      <app-date-display
        label="Date"
        maxTime="today"
        [value]="completionDate()"
        (valueChange)="chosen.set($event)"
      />
      <app-by-whom label="Completed By" [(value)]="completedBy" />
    </div>
  `,
  styles: `
    .name {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 3;
    }
  `,
})
export class UpdateFepActionStatusModalPage extends Page {
  readonly fepActionName = input.required<string>();

  protected readonly openModal = inject<OpenModal<'UpdateFepActionStatusModalPage'>>(OpenModal);
  private readonly now = followClock();
  /**
   * Stays undefined until the user picks a day, which keeps a deliberate choice apart from the
   * default.
   */
  protected readonly chosen = signal<Day | undefined>(undefined);
  /**
   * Until a day is picked, the date follows the clock: a dialog left open past midnight moves on
   * to the new day. A picked day stays put.
   */
  protected readonly completionDate = computed(() => this.chosen() ?? this.now().today);
  protected readonly completedBy = signal('');

  /**
   * Keeps back navigation from dropping what was entered; Cancel is the explicit way to do that.
   */
  override canGoBack() {
    return false;
  }

  /**
   * Reads completionDate and not chosen, so the answer has a day even where the user never touched
   * the date.
   */
  protected confirm() {
    void this.openModal.close({
      choice: 'Confirm',
      completionDate: this.completionDate(),
      completedBy: this.completedBy(),
    });
  }
}
