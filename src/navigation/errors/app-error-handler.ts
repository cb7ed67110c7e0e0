import { ErrorHandler, inject, Injectable } from '@angular/core';

import { AppExitService } from './app-exit.service';

/** Handles all uncaught errors, failed promises included. */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  private readonly appExitService = inject(AppExitService);

  override handleError(error: unknown): void {
    console.error('AppErrorHandler.handleError invoked with err.toString(): ', String(error));
    console.error('AppErrorHandler.handleError invoked with err: ', (error as Error | undefined)?.stack);
    super.handleError(error);
    if (!isBrowserNotice(error)) this.appExitService.exitApp(error);
  }
}

/** Browsers also report harmless events as errors, such as a layout that took two passes. */
function isBrowserNotice(error: unknown): boolean {
  return error instanceof Error && error.cause instanceof ErrorEvent;
}
