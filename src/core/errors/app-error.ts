/** The one kind of failure that may be shown to the user; `AlertService` turns it into words. */
export class AppError {
  /** The request failed on its way: no connection, no answer in time, or an answer that can't be read. */
  httpError?: unknown;
  hideFromUser?: boolean;
  userVisibleMessage?: string;
  userVisibleTitle?: string;

  constructor(fields: Partial<AppError> = {}) {
    Object.assign(this, fields);
  }
}
