import type { InputSignalWithTransform, Type } from '@angular/core';

import type { ModalName, Modals } from './modals';
import type { PageTable } from './page-loader';
import type { PageName, PageParameters } from './page-names';

/** A table of pages whose inputs take what `PageParameters` and `Modals` tell their openers, no less and no more. */
export function fittingPages<T extends Partial<PageTable>>(table: T & { [N in keyof T]: Fit<N, T[N]> }): T {
  return table;
}

type Fit<N, Source, Told = ToldOf<N>, Taken = TakenBy<PageFrom<N, Source>>> = [
  Required<Told>,
  Taken,
] extends [Taken, Record<keyof Told, unknown>]
  ? unknown
  : { 'Openers are told': Told; 'but its inputs take': Taken };

type ToldOf<N> = N extends ModalName ? Modals[N]['params'] : N extends PageName ? PageParameters[N] : never;

type PageFrom<N, Source> = Source extends () => Promise<infer File>
  ? PageFrom<N, File>
  : Source extends Record<N & string, Type<infer Page>>
    ? Page
    : never;

type TakenBy<Page> = {
  [K in keyof Page as Page[K] extends Input ? K : never]: Page[K] extends Input<infer Value> ? Value : never;
};
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- what the page reads is its own matter
type Input<Value = any> = InputSignalWithTransform<any, Value>;
