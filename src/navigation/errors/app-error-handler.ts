import { ErrorHandler, inject, Injectable } from '@angular/core';

import { AppExitService } from './app-exit.service';

/** Where every error ends that nobody caught, failed promises included. */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  private readonly appExitService = inject(AppExitService);

  override handleError(error: unknown): void {
    super.handleError(error);
    this.appExitService.exitApp(error);
  }
}
