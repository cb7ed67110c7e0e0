/*
 * Checks that spinners close newest first, and that being offline holds back the ordinary ones but
 * not those shown with `showAlways`. The real service puts `ion-loading` elements into the
 * document, and the tests read their texts back from there.
 */
import { TestBed } from '@angular/core/testing';

import { NetworkService } from '@/server/network/network.service';
import { providePages, startTestApp } from '@/testing/pages';

import { SpinnerService } from './spinner.service';

describe('SpinnerService', () => {
  // Read at each call of the fake `loadNetworkOffline`, so a test can change it after the setup.
  let isOffline = false;
  let service: SpinnerService;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        providePages({}),
        { provide: NetworkService, useValue: { loadNetworkOffline: async () => isOffline } },
      ],
    });
    await startTestApp();
    service = TestBed.inject(SpinnerService);
  });

  const shown = () => [...document.querySelectorAll('ion-loading')].map((spinner) => spinner.message);

  it('closes the newest first, and never fails for one that is gone', async () => {
    await service.showSpinnerSendingChanges();
    await service.showSpinner('Downloading');
    expect(shown()).toEqual(['Sending changes', 'Downloading']);
    await service.dismissSpinner();
    expect(shown()).toEqual(['Sending changes']);
    await service.dismissSpinner();
    // One call more than there were spinners: the stack is empty, so there is nothing to dismiss
    // and no error.
    await service.dismissSpinner();
    expect(shown()).toEqual([]);
    expect(service.isShowing()).toBe(false);
  });

  it('shows nothing while nothing is waited for', async () => {
    isOffline = true;
    await service.showSpinnerSendingChanges();
    expect(shown()).toEqual([]);
    await service.showAlways('Logging out');
    expect(shown()).toEqual(['Logging out']);
  });
});
