import {
  ErrorHandler,
  provideBrowserGlobalErrorListeners,
  provideZonelessChangeDetection,
} from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular/provide';

import { AppErrorHandler } from '@/navigation/errors/app-error-handler';
import { pageTableToken } from '@/navigation/page-loader.service';
import { phoneReady } from '@/platform/phone-ready';
import { MyApp } from '@/shell/my-app';
import { pageTable } from '@/shell/page-table';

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
      { provide: pageTableToken, useValue: pageTable },
    ],
  }),
);
