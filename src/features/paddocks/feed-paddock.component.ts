/*
 * Lets the user choose the one paddock that a mob grazed and change how much of it. The component
 * keeps no copy of the answer: each change goes out through `valueChange`, and the rows follow
 * once the parent passes the new `value` in. Only the search text is its own state, shared with
 * the offered paddocks by two-way binding.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';

import { NavigationService } from '@/navigation/navigation.service';
import { type PaddockInFeedApplication } from '@/records/land/lines';
import { type PaddockSummary } from '@/features/land/paddock-summaries';

import { OfferedPaddocksComponent } from './offered-paddocks.component';
import { grazedInstead, offeredToGraze, type PaddockChoice, paddockToGraze } from './paddock-choice';
import { PaddockRowsComponent } from './paddock-rows.component';
import { inSteadyOrder } from './steady-order';

/** The paddock that a mob grazed, and how much of it. Projected content appears below it. */
@Component({
  selector: 'app-feed-paddock',
  imports: [OfferedPaddocksComponent, PaddockRowsComponent],
  host: { role: 'group', 'aria-label': 'Paddock, required' },
  template: `
    @if (chosen(); as choice) {
      <app-paddock-rows [choices]="[choice]" (toggled)="toggle($event)" (edited)="editArea($event)" />
    } @else if (summaries()) {
      <p class="row low soft">No paddock selected</p>
    }
    <ng-content />
    <app-offered-paddocks
      [choices]="offered()"
      [(typed)]="typed"
      (toggled)="toggle($event)"
      (edited)="editArea($event)"
    />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--gap-4);
    }
  `,
})
export class FeedPaddockComponent {
  readonly value = input.required<PaddockInFeedApplication | null | undefined>();
  /** `undefined` while they load. */
  readonly summaries = input.required<readonly PaddockSummary[] | undefined>();
  readonly valueChange = output<PaddockInFeedApplication>();

  private readonly navigationService = inject(NavigationService);
  private readonly listed = inSteadyOrder(this.summaries);
  protected readonly typed = signal('');
  /**
   * `undefined` while the summaries load as well as when nothing is chosen. The template tells
   * these apart by asking for `summaries()` before it says that no paddock is selected.
   */
  protected readonly chosen = computed(() => {
    const paddocks = this.summaries()?.map(({ paddock }) => paddock);
    return paddocks && paddockToGraze(this.value(), paddocks);
  });
  protected readonly offered = computed(() =>
    offeredToGraze(this.value(), this.listed() ?? [], this.typed()),
  );

  /**
   * A choice with a line is chosen already, so it is switched off but kept, and `grazedInstead`
   * can bring its part back later. A choice without a line comes from the offered ones, which have
   * their `paddock`.
   */
  protected toggle({ paddock, line }: PaddockChoice<PaddockInFeedApplication>) {
    this.valueChange.emit(line ? { ...line, active: false } : grazedInstead(this.value(), paddock!));
  }

  protected async editArea({ name, line }: PaddockChoice<PaddockInFeedApplication>) {
    const { areaType, areaGrazed } = line!;
    const area = await this.navigationService.ask('EditPaddockInFeedApplicationPage', {
      areaType,
      areaGrazed,
      paddockName: name,
    });
    // Read again after the wait, as `value` may have changed while the page was open. Without an
    // answer nothing is emitted; otherwise the answered area goes over the current line, which
    // keeps its other fields.
    const stored = this.value();
    if (area && stored) this.valueChange.emit({ ...stored, ...area });
  }
}
