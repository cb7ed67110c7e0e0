import { Component, computed, input } from '@angular/core';

import { type FactLine, FactsComponent } from '@/components/facts/facts.component';
import { getTotalCoverage } from '@/records/land/paddocks';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';

import { estimatesOf, nutrientsOf, type Spread, totalsOf } from './nutrients';

/** The nutrients of a fertiliser and, with an `application`, how much was spread on its paddocks. */
@Component({
  selector: 'app-nutrient-info',
  imports: [FactsComponent],
  template: `
    <h2 class="heading">Nutrient Info %</h2>
    <app-facts [lines]="lines()" />
    @if (application()) {
      <p class="note">*{{ basis() }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    :host-context(.form) .heading {
      padding: 0 0 var(--gap-2);
    }
    .note {
      padding-bottom: var(--gap-4);
    }
  `,
})
export class NutrientInfoComponent {
  readonly product = input.required<FertiliserProduct>();
  readonly application = input<Spread>();
  /** Including removed ones. */
  readonly paddocks = input<readonly Paddock[]>([]);
  readonly showTotals = input(false);

  protected readonly lines = computed((): FactLine[] => {
    const [product, application, paddocks] = [this.product(), this.application(), this.paddocks()];
    if (!application) return [nutrientsOf(product)];
    return [
      nutrientsOf(product),
      ...(this.showTotals() ? [totalsOf(application, paddocks)] : []),
      estimatesOf(application, product, paddocks),
    ];
  });
  protected readonly basis = computed(() =>
    getTotalCoverage(this.application()?.paddocks ?? [], this.paddocks())
      ? 'Calculated from rate/amount and total paddock coverage.'
      : 'Put a size against all the paddocks in the Paddocks screen to have these figures calculated for you.',
  );
}
