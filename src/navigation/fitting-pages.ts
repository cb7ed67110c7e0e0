import type { InputSignalWithTransform, Type } from '@angular/core';

import type { ModalName, Modals } from './modals';
import type { PageTable } from './page-loader';
import type { PageName, PageParameters } from './page-names';

/** Returns the table. The compiler checks each page's inputs against its `PageParameters` or `Modals` entry. */
export function fittingPages<T extends Partial<PageTable>>(table: T & { [N in keyof T]: Fit<N, T[N]> }): T {
  return table;
}

type Fit<N, Source, Params = ParamsOf<N>, Inputs = InputsOf<PageFrom<N, Source>>> = [
  Required<Params>,
  Inputs,
] extends [Inputs, Record<keyof Params, unknown>]
  ? unknown
  : { 'Openers pass': Params; 'but its inputs take': Inputs };

type ParamsOf<N> = N extends ModalName ? Modals[N]['params'] : N extends PageName ? PageParameters[N] : never;

type PageFrom<N, Source> = Source extends () => Promise<infer File>
  ? PageFrom<N, File>
  : Source extends Record<N & string, Type<infer Page>>
    ? Page
    : never;

type InputsOf<Page> = {
  [K in keyof Page as Page[K] extends Input ? K : never]: Page[K] extends Input<infer Value> ? Value : never;
};
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- what the page reads is its own matter
type Input<Value = any> = InputSignalWithTransform<any, Value>;
