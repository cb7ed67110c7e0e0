/*
 * Checks what becomes of an error that nobody caught, from the browser's event to the notice or
 * the end of the app. The tests send events to the window, Angular's global listeners pass them to
 * `AppErrorHandler`, and that calls the real `AppExitService`. Logging and the platform are faked,
 * so that reports and exits can be counted and one flag tells a phone from a browser.
 */
import { Component, ErrorHandler, provideBrowserGlobalErrorListeners } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ExceptionLoggingService } from '@/core/logging/exception-logging.service';
import { PlatformService } from '@/platform/platform.service';
import { providePages, startTestApp } from '@/testing/pages';

import { AppUtilService } from '../app-util.service';
import { SpinnerService } from '../dialogs/spinner.service';
import { Page } from '../pages/page';
import { AppErrorHandler } from './app-error-handler';

@Component({ template: 'fatal' })
class FatalPage extends Page {}

describe('An error that nobody caught', () => {
  const logUnhandledException = vi.fn();
  const flushLogsAndExit = vi.fn();
  let isDevice: boolean;

  beforeEach(async () => {
    isDevice = true;
    logUnhandledException.mockReset();
    flushLogsAndExit.mockReset();
    vi.spyOn(console, 'error').mockReturnValue();
    // By default, `TestBed` throws errors that reach the `ErrorHandler` again, which would fail
    // these tests. `rethrowApplicationErrors` turns that off.
    TestBed.configureTestingModule({
      rethrowApplicationErrors: false,
      providers: [
        providePages({ FatalErrorModalPage: { FatalErrorModalPage: FatalPage } }),
        provideBrowserGlobalErrorListeners(),
        { provide: ErrorHandler, useClass: AppErrorHandler },
        { provide: ExceptionLoggingService, useValue: { logUnhandledException, flushLogsAndExit } },
        { provide: PlatformService, useValue: { isDevice: () => isDevice, isBrowser: () => !isDevice } },
      ],
    });
    await startTestApp();
  });

  const throwUncaught = (error: unknown) =>
    dispatchEvent(new ErrorEvent('error', { error, message: 'uncaught' }));
  // Angular's listener takes the error from `reason`, so a plain `Event` will do, without a
  // promise that really fails.
  const failPromise = (reason: unknown) =>
    dispatchEvent(Object.assign(new Event('unhandledrejection', { cancelable: true }), { reason }));
  // The notice opens asynchronously, hence the wait.
  const shown = () => vi.waitFor(() => expect(fatalPages()).toBe(1));
  const fatalPages = () => document.querySelectorAll('ion-modal > .ion-page').length;

  it.each([
    ['thrown', throwUncaught],
    ['in a promise', failPromise],
  ])('%s is reported and told once', async (_way, fail) => {
    const error = new Error('no such cow');
    fail(error);
    // The framework and the browser may both tell of one failure.
    fail(error);
    await shown();
    expect(logUnhandledException).toHaveBeenCalledExactlyOnceWith(error);
    expect(flushLogsAndExit).not.toHaveBeenCalled();

    // A sign-out that comes late clears the screen.
    await TestBed.inject(AppUtilService).dismissAnyOverlayOrModalView();
    expect(fatalPages()).toBe(1);
  });

  it('ends every wait, so that its notice can be answered', async () => {
    const spinner = TestBed.inject(SpinnerService);
    const waits = () => document.querySelectorAll('ion-loading:not(.overlay-hidden)').length;
    await spinner.showAlways('Logging out');
    expect(waits()).toBe(1);
    throwUncaught(new Error('no such cow'));
    await shown();
    await vi.waitFor(() => expect(waits()).toBe(0));
    // The user has been notified by now, so the service creates this spinner but doesn't present
    // it. It stays `overlay-hidden`, which is why `waits` leaves out that class.
    await spinner.showAlways('Sending changes');
    expect(waits()).toBe(0);
  });

  it('ends the app on a phone when it is the second one', async () => {
    throwUncaught(new Error('first'));
    await shown();
    // A different error after the notice ends the app, with no second report and no second page.
    // The first error again would be ignored.
    failPromise(new Error('second'));
    expect(flushLogsAndExit).toHaveBeenCalledOnce();
    expect(logUnhandledException).toHaveBeenCalledOnce();
    expect(fatalPages()).toBe(1);
  });

  it('is only told in a browser', async () => {
    isDevice = false;
    throwUncaught(new Error('first'));
    throwUncaught(new Error('second'));
    await shown();
    expect(logUnhandledException).not.toHaveBeenCalled();
    expect(flushLogsAndExit).not.toHaveBeenCalled();
  });

  it('is something else than a notice of the browser', async () => {
    // When the event holds no error, Angular makes one whose `cause` is the `ErrorEvent`.
    // `isBrowserNotice` knows it by that, so `exitApp` isn't called.
    throwUncaught(null);
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(fatalPages()).toBe(0);
  });
});
