import {
  DOCUMENT,
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import type { IonicConfig } from '@ionic/core';
import { initialize } from '@ionic/core/components';

import { ignoreEarlyClicks, ignoreSecondTaps } from './touches';

/**
 * What `provideIonicAngular` does, but without the router, which would make up a fifth of what loads before the
 * first screen: here pages open by their names.
 */
export function provideFramework(testConfig: IonicConfig = {}): EnvironmentProviders {
  const config = {
    // Hands the parameters of a page to its inputs.
    useSetInputAPI: true,
    // One look and one way of moving on every phone.
    mode: 'md',
    swipeBackEnabled: false,
    // The back key follows the app's own rules.
    hardwareBackButton: false,
    ...testConfig,
  } as const;
  return makeEnvironmentProviders([
    AngularDelegate,
    { provide: ConfigToken, useValue: config },
    provideAppInitializer(() => {
      const document = inject(DOCUMENT);
      document.documentElement.classList.add('ion-ce');
      ignoreEarlyClicks(document);
      ignoreSecondTaps(document);
      initialize(config);
    }),
  ]);
}
