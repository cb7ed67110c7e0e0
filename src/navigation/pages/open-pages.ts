import { Injectable, signal } from '@angular/core';

import type { Page } from './page';

/** The open pages of all stacks, and modal pages. */
@Injectable({ providedIn: 'root' })
export class OpenPages {
  private readonly open = signal<readonly Page[]>([]);
  readonly all = this.open.asReadonly();

  add(page: Page) {
    this.open.update((pages) => [...pages, page]);
  }

  remove(page: Page) {
    this.open.update((pages) => pages.filter((other) => other !== page));
  }
}
