import { Injectable, signal } from '@angular/core';

import type { Page } from './page';

/** All that a person would lose, were the app to lead them elsewhere: the pages of every stack, and modal pages. */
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
