/*
 * Makes the errors that tell whether and what the user may read. The rejecting methods all end in
 * `fail`; those for a known situation first pass through `rejectWithUserVisibleMessage` with a
 * text from `appConfig`. Their type, `Promise<never>`, lets a caller return them whatever its own
 * result is.
 */
import { Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';

import { AppError } from './app-error';

/** Logs an error and rejects with an `AppError`: `return this.errorService.reject('…')` */
@Injectable({ providedIn: 'root' })
export class ErrorService {
  /**
   * The error carries no fields, so the text is found in the log alone.
   */
  reject(logText: string): Promise<never> {
    return fail(logText);
  }

  /**
   * The cause is logged and also kept in the error, where a caller can inspect it.
   */
  rejectHttpError(logText: string, httpError: unknown): Promise<never> {
    console.warn(httpError);
    return fail(logText, { httpError });
  }

  rejectWithHiddenMessage(logText: string): Promise<never> {
    return fail(logText, { hideFromUser: true });
  }

  rejectWithUserVisibleMessage(message: string): Promise<never> {
    return fail(message, { userVisibleMessage: message });
  }

  /**
   * Neither logs nor rejects: both are left to the caller.
   */
  createUserVisibleAppError(message: string, title: string): AppError {
    return new AppError({ userVisibleMessage: message, userVisibleTitle: title });
  }

  rejectWithInvalidUserNameOrPassword(): Promise<never> {
    return this.rejectWithUserVisibleMessage(appConfig.messages.invalidUsernameOrPassword);
  }

  rejectWithAccountNotActivated(): Promise<never> {
    return this.rejectWithUserVisibleMessage(appConfig.messages.accountNotActivated);
  }

  rejectWithAccessDenied(): Promise<never> {
    return this.rejectWithUserVisibleMessage(appConfig.messages.accessDenied);
  }

  rejectWithNoAccessToFarmData(): Promise<never> {
    return this.rejectWithUserVisibleMessage(appConfig.messages.noAccessToFarmData);
  }

  rejectWithDownloadFailed(): Promise<never> {
    return this.rejectWithUserVisibleMessage(appConfig.messages.downloadFailed);
  }

  rejectWithNoDocumentAvailableToView(): Promise<never> {
    return this.rejectWithUserVisibleMessage(appConfig.messages.noDocumentAvailableToView);
  }

  rejectWithUnableToOpenDocument(): Promise<never> {
    return this.rejectWithUserVisibleMessage(appConfig.messages.unableToOpenDocument);
  }
}

/**
 * Returns a rejected promise and doesn't throw, so a caller that neither returns nor awaits it
 * simply runs on.
 */
function fail(logText: string, fields: AppError = {}): Promise<never> {
  console.error(logText);
  return Promise.reject(new AppError(fields));
}
