/*
 * Starts the app. Keyboard and focus handling are set up at once, while MyApp is bootstrapped
 * after phoneReady has resolved; if that rejects, so does the exported promise. Change detection
 * is zoneless: a view is refreshed when Angular is notified, as by a signal, not after each
 * asynchronous task.
 */
import {
  ErrorHandler,
  provideBrowserGlobalErrorListeners,
  provideZonelessChangeDetection,
} from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';

import { AppErrorHandler } from '@/navigation/errors/app-error-handler';
import { leadFocus } from '@/navigation/focus';
import { provideFramework } from '@/navigation/framework';
import { keepFieldInSight } from '@/platform/keyboard';
import { phoneReady } from '@/platform/phone-ready';
import { bootProviders } from '@/shell/boot-providers';
import { MyApp } from '@/shell/my-app';

keepFieldInSight();
leadFocus();
export const app = phoneReady().then(() =>
  bootstrapApplication(MyApp, {
    providers: [
      provideZonelessChangeDetection(),
      provideBrowserGlobalErrorListeners(),
      provideFramework(),
      { provide: ErrorHandler, useClass: AppErrorHandler },
      ...bootProviders,
    ],
  }),
);
