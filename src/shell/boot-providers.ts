/*
 * Binds tokens that the server and navigation layers declare to services and data from layers
 * above them, so that those layers needn't import them. The multi entries add up: whoever injects
 * feedHandlers gets an array of the three services in the order given here. With useExisting,
 * these are the same instances that the rest of the app injects.
 */
import { inject, Injector, type Provider } from '@angular/core';

import { MpqDataService } from '@/features/dashboard/mpq-data.service';
import { PlxService } from '@/features/dashboard/plx.service';
import { TankerEtaService } from '@/features/dashboard/tanker-eta.service';
import { FeedDocketService } from '@/features/feeds/feed-docket.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationService } from '@/navigation/navigation.service';
import { pageTableToken } from '@/navigation/page-loader';
import { downloadRequestors } from '@/server/documents/download-requestors';
import { RedPagesService } from '@/features/support/red-pages.service';
import { feedHandlers } from '@/server/feed/feed-handlers';
import { entriesDone } from '@/server/session/entries-done';
import { waitingNotice } from '@/server/session/waiting-notice';

import { pageTable } from './page-table';

/** Implementations of the tokens through which lower layers call higher ones. */
export const bootProviders: Provider[] = [
  { provide: pageTableToken, useValue: pageTable },
  { provide: feedHandlers, useExisting: MpqDataService, multi: true },
  { provide: feedHandlers, useExisting: PlxService, multi: true },
  { provide: feedHandlers, useExisting: TankerEtaService, multi: true },
  { provide: downloadRequestors, useExisting: FeedDocketService, multi: true },
  { provide: downloadRequestors, useExisting: RedPagesService, multi: true },
  {
    provide: entriesDone,
    // NavigationService is looked up when the function is called, not when the token is injected.
    // Injecting it here directly could close a circle of dependencies.
    useFactory: () => {
      const injector = inject(Injector);
      return () => injector.get(NavigationService).entriesDone();
    },
  },
  {
    provide: waitingNotice,
    // The caller gets a function that takes the notice away again, and gets it only after
    // showAlways() has completed.
    useFactory: () => {
      const injector = inject(Injector);
      return async (text: string) => {
        const spinnerService = injector.get(SpinnerService);
        await spinnerService.showAlways(text);
        return () => spinnerService.dismissSpinner();
      };
    },
  },
];
