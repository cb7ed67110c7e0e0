import type { PageName, PageParameters, PlainPage } from './page-names';

/** A page and its parameters. */
export type PageCall =
  readonly [page: PlainPage] | { [N in PageName]: readonly [page: N, params: PageParameters[N]] }[PageName];

/** The same, to be opened later: `push(...wayTo)`. */
export type WayTo = {
  [N in PageName]: readonly [page: N, params: PageParameters[N] & Checked];
}[PageName];

/** The compiler overlooks a misspelt name in what a function returns, but not in what a function is called with. */
export function wayTo(...[page, params = {}]: PageCall): WayTo {
  return [page, params] as unknown as WayTo;
}

declare const callWayTo: unique symbol;
interface Checked {
  [callWayTo]: true;
}
