import { Component, computed, input } from '@angular/core';

import { type FactLine, FactsComponent } from '@/components/facts/facts.component';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';

import { estimatesNote, estimatesOf, nutrientsOf, type Spread, totalsOf } from './nutrients';

/** The nutrients of a fertiliser and, with an `application`, how much was spread on its paddocks. */
@Component({
  selector: 'app-nutrient-info',
  imports: [FactsComponent],
  template: `
    <h2 class="heading">Nutrient Info %</h2>
    <app-facts [lines]="lines()" />
    @if (note(); as note) {
      <p class="note">*{{ note }}</p>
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
  protected readonly note = computed(
    () => this.application() && estimatesNote(this.application()!, this.paddocks()),
  );
}
