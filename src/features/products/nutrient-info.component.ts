import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';

import { estimates, nutrients, type SpreadOnPaddocks } from './nutrient-info';

/** What a fertiliser is made of, and what was spread of it, also while a form is being filled in. */
@Component({
  selector: 'app-nutrient-info',
  imports: [FactsComponent],
  template: `
    <h2 class="heading">Nutrient Info %</h2>
    <app-facts [lines]="[nutrients()]" />
    @if (estimates(); as estimates) {
      <app-facts [lines]="estimates.facts" />
      <p class="note">{{ estimates.note }}</p>
    }
  `,
})
export class NutrientInfoComponent {
  readonly product = input.required<FertiliserProduct>();
  readonly application = input<SpreadOnPaddocks>();
  /** All that the application may name. */
  readonly paddocks = input<readonly Paddock[]>([]);
  readonly showTotals = input(false);

  protected readonly nutrients = computed(() => nutrients(this.product()));
  protected readonly estimates = computed(() => {
    const application = this.application();
    return application && estimates(application, this.product(), this.paddocks(), this.showTotals());
  });
}
