/** An error that may be shown to the user, by `AlertService`. */
export class AppError {
  /** The request got no valid response: no connection, a timeout, or a response that can't be read. */
  httpError?: unknown;
  hideFromUser?: boolean;
  userVisibleMessage?: string;
  userVisibleTitle?: string;

  constructor(fields: Partial<AppError> = {}) {
    Object.assign(this, fields);
  }
}
