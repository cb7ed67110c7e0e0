import {
  ErrorHandler,
  provideBrowserGlobalErrorListeners,
  provideZonelessChangeDetection,
} from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular/provide';

import { AppErrorHandler } from '@/navigation/errors/app-error-handler';
import { phoneReady } from '@/platform/phone-ready';
import { bootProviders } from '@/shell/boot-providers';
import { MyApp } from '@/shell/my-app';

export const app = phoneReady().then(() =>
  bootstrapApplication(MyApp, {
    providers: [
      provideZonelessChangeDetection(),
      provideBrowserGlobalErrorListeners(),
      provideIonicAngular({
        useSetInputAPI: true,
        // One look and one way of moving on every phone.
        mode: 'md',
        swipeBackEnabled: false,
        // The back key follows the app's own rules.
        hardwareBackButton: false,
      }),
      { provide: ErrorHandler, useClass: AppErrorHandler },
      ...bootProviders,
    ],
  }),
);
