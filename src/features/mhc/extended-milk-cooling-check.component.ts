import { Component, input, linkedSignal, output, signal } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { EntryCardComponent } from '@/components/entry-cards/entry-card.component';
import { EntryCardsComponent } from '@/components/entry-cards/entry-cards.component';
import { SelectButton } from '@/components/select-button-list/select-button';
import { type Day } from '@/core/dates/time';
import { type ExtendedMilkCoolingCheck } from '@/records/mhc-month-data';
import { isDone } from '@/records/mhc-status';

import {
  canAddVat,
  withAnotherVat,
  withDuration,
  withMilking,
  withoutLastVat,
} from './extended-milk-cooling';
import { ExtendedMilkCoolingMilkingComponent } from './extended-milk-cooling-milking.component';

/** Two milkings in a row for each vat. One vat is unfolded; the others show their progress. */
@Component({
  selector: 'app-extended-milk-cooling-check',
  imports: [ChoiceRowComponent, EntryCardComponent, EntryCardsComponent, ExtendedMilkCoolingMilkingComponent],
  template: `
    @let check = latest();
    <div role="group" aria-label="Milking Time Duration">
      <span class="label" aria-hidden="true">Milking Time Duration</span>
      <app-choice-row
        [options]="durations"
        [value]="check.milkingTime || '<4hr'"
        (changed)="choose($event)"
      />
    </div>
    <app-entry-cards [addLabel]="canAddVat(check) ? 'Add Each Vat' : undefined" (added)="addVat()">
      @for (vat of check.vats; track vat.vatNumber) {
        @let isOpen = vat.vatNumber === selectedVatNumber();
        <app-entry-card
          [isOpen]="isOpen"
          [removeLabel]="vat.vatNumber > 1 && $last ? 'Remove Vat' : undefined"
          (opened)="selectedVatNumber.set(vat.vatNumber)"
          (removed)="change(withoutLastVat(latest()))"
        >
          <span summary class="summary">
            <b>Vat {{ vat.vatNumber }}</b>
            @for (milking of milkings; track milking.name) {
              <span>{{ milking.label }}</span>
              @if (isDone(vat[milking.name])) {
                <span class="ready">Complete</span>
              } @else {
                <span class="soft">Incomplete</span>
              }
            }
          </span>
          @if (isOpen) {
            @for (milking of milkings; track milking.name) {
              <section>
                <h3>
                  VAT {{ vat.vatNumber }} <span>{{ milking.label.toUpperCase() }}</span>
                </h3>
                <app-extended-milk-cooling-milking
                  [milkingModel]="vat[milking.name]"
                  [monthTimestamp]="monthTimestamp()"
                  [isLong]="check.milkingTime === '>4hr'"
                  (entered)="change(withMilking(latest(), vat.vatNumber, milking.name, $event))"
                />
              </section>
            }
          }
        </app-entry-card>
      }
    </app-entry-cards>
  `,
  styles: `
    :host {
      container-type: inline-size;
      display: grid;
      gap: var(--gap-4);
    }
    .summary {
      display: grid;
      grid-template-columns: auto 1fr auto;
      gap: 2px var(--gap-4);
      font-size: var(--text-soft);
    }
    b {
      grid-row: span 2;
      align-self: center;
      font-size: var(--text);
    }
    @container (width < 18rem) {
      b {
        grid-area: auto / 1 / auto / -1;
      }
      .summary > span:nth-child(even) {
        grid-column: 1 / span 2;
      }
    }
    section {
      padding: var(--gap-4);
    }
    section + section {
      border-top: 1px solid var(--line);
    }
    h3 {
      margin-bottom: var(--gap-3);
      font-size: var(--text-soft);
      letter-spacing: 0.04em;
    }
    h3 span {
      color: var(--ink-soft);
    }
  `,
})
export class ExtendedMilkCoolingCheckComponent {
  readonly checksModel = input.required<ExtendedMilkCoolingCheck>();
  readonly monthTimestamp = input.required<Day>();
  readonly answered = output<Partial<ExtendedMilkCoolingCheck>>();

  /** A copy, since on a busy phone the next reading may come before the page has passed back the last one. */
  protected readonly latest = linkedSignal(() => this.checksModel());
  protected readonly durations = [
    new SelectButton('<4hr', 'Less than 4 hrs'),
    new SelectButton('>4hr', 'More than 4 hrs'),
  ];
  protected readonly milkings = [
    { name: 'milking1', label: 'First Milking' },
    { name: 'milking2', label: 'Next Milking' },
  ] as const;
  protected readonly selectedVatNumber = signal(1);
  /** The check as it was with each duration, for whoever taps the wrong one. */
  private readonly left = new Map<string, ExtendedMilkCoolingCheck>();
  protected readonly canAddVat = canAddVat;
  protected readonly isDone = isDone;
  protected readonly withMilking = withMilking;
  protected readonly withoutLastVat = withoutLastVat;

  protected choose(duration: string) {
    const check = this.latest();
    const milkingTime = duration === '>4hr' ? '>4hr' : '<4hr';
    this.left.set(check.milkingTime || '<4hr', check);
    this.change(withDuration(check, milkingTime, this.left.get(milkingTime)));
  }

  protected addVat() {
    const before = this.latest();
    // What was read in a removed vat doesn't come back in the one that gets its number.
    for (const [duration, left] of this.left)
      this.left.set(duration, { ...left, vats: left.vats.slice(0, before.vats.length) });
    const check = withAnotherVat(before);
    this.change(check);
    this.selectedVatNumber.set(check.vats.length);
  }

  protected change(check: ExtendedMilkCoolingCheck) {
    this.latest.set(check);
    this.answered.emit(check);
  }
}
