import { Component, computed, input } from '@angular/core';

import { providerName } from '@/records/external-provider';

/** Shows from where a record was imported and that it can only be changed there. Empty for the farm's own records. */
@Component({
  selector: 'app-tevlin-header',
  template: `
    @if (externalProvider()) {
      <section>
        <p class="soft">
          IMPORTED FROM <b>{{ provider() }}</b>
        </p>
        <p class="soft">LINKED VIA <b>Tevlin</b></p>
        <p class="advice">Please use MINDA LIVE if you wish to update imported records.</p>
      </section>
    }
  `,
  styles: `
    section {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--gap-3);
      padding: var(--gap-4);
      background: var(--primary-pale);
    }
    b {
      display: block;
      color: var(--ink);
      font-size: var(--text-strong);
    }
    p + p {
      text-align: end;
    }
    p + .advice {
      grid-column: 1 / -1;
      text-align: center;
    }
  `,
})
export class TevlinHeaderComponent {
  readonly externalProvider = input<string | null>();
  protected readonly provider = computed(() => providerName({ externalProvider: this.externalProvider() }));
}
