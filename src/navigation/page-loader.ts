import { inject, Injectable, InjectionToken, type Type } from '@angular/core';

import { idle } from '@/core/async/idle';

import type { PageName } from './page-names';

/** Each page by its name: its file, or what brings it when the page is first opened. */
export type PageTable = {
  readonly [N in PageName]: PageFile<N> | (() => Promise<PageFile<N>>);
};
type PageFile<N extends PageName> = Readonly<Record<N, Type<unknown>>>;
type PageSource = Record<string, Type<unknown>> | (() => Promise<Record<string, Type<unknown>>>);

/** The shell alone knows where pages live. */
export const pageTableToken = new InjectionToken<PageTable>('All pages', {
  providedIn: 'root',
  // For tests that open none.
  factory: () => ({}) as PageTable,
});

/** Turns the name of a page into the page. */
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
