import { booleanAttribute, Component, inject, input, signal } from '@angular/core';

import { listen } from '@/core/events/listen';
import { FarmService } from '@/server/farm-data/farm.service';

/** Shows the farm's name on pages where it can't be changed. */
@Component({
  selector: 'app-current-farm',
  template: `{{ farmDisplayString() }}`,
  styles: `
    :host {
      display: block;
      min-height: 1lh;
      font-size: var(--text-soft);
      font-weight: 500;
      text-align: center;
    }
  `,
})
export class CurrentFarmComponent {
  /** For a menu, whose pages open for the farm that is the current one by then. Any other page stays with its farm. */
  readonly follows = input(false, { transform: booleanAttribute });

  protected readonly farmDisplayString = signal('');
  private readonly farmService = inject(FarmService);

  constructor() {
    void this.load();
    listen('farmSelector:selected', () => this.follows() && void this.load());
  }

  private async load() {
    this.farmDisplayString.set(await this.farmService.loadCurrentFarmDisplayName());
  }
}
