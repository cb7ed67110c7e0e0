import { inject, Injectable, InjectionToken, type Type } from '@angular/core';

import { idle } from '@/core/async/idle';

import type { PageName } from './page-names';

/** Each page's file by the name of the page, or a function that loads the file when the page is first opened. */
export type PageTable = {
  readonly [N in PageName]: PageFile<N> | (() => Promise<PageFile<N>>);
};
type PageFile<N extends PageName> = Readonly<Record<N, Type<unknown>>>;
type PageSource = Record<string, Type<unknown>> | (() => Promise<Record<string, Type<unknown>>>);

/** Provided by the shell. */
export const pageTableToken = new InjectionToken<PageTable>('All pages', {
  providedIn: 'root',
  // For tests that open none.
  factory: () => ({}) as PageTable,
});

/** Returns a page by its name. */
@Injectable({ providedIn: 'root' })
export class PageLoader {
  private readonly table = inject(pageTableToken);

  async load(name: PageName): Promise<Type<unknown>> {
    const source: PageSource = this.table[name];
    return (typeof source === 'function' ? await source() : source)[name];
  }

  /** Fetches the pages one by one while the app has nothing else to do, so that a tap finds them there. */
  async loadAhead(): Promise<void> {
    for (const name of Object.keys(this.table) as PageName[]) {
      await idle();
      await this.load(name);
    }
  }
}
