import { Component, inject, signal } from '@angular/core';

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
  protected readonly farmDisplayString = signal('');

  constructor() {
    void inject(FarmService)
      .loadCurrentFarmDisplayName()
      .then((name) => this.farmDisplayString.set(name));
  }
}
