/** A request that brought no usable answer: an HTTP error status, or 0 when the connection was lost. */
export class TransportFailure extends Error {
  readonly status: number;

  constructor(status: number, message: string) {
    super(message);
    this.status = status;
  }
}

/** What a test can make go wrong. */
export interface Trouble {
  /**
   * - `error`: an HTTP error, nothing is stored
   * - `refuse`: a failure code instead of an answer, nothing is stored
   * - `refuse-records`: the request is answered, its records are refused one by one
   * - `slow`: everything works after `delay` milliseconds
   * - `lose-answer`: everything is stored, then the connection breaks
   * - `silent`: no answer ever comes, nothing is stored
   */
  what: 'error' | 'refuse' | 'refuse-records' | 'slow' | 'lose-answer' | 'silent';
  /** Only requests to this path ("/v2/Feed/Post"); all when absent. */
  path?: string;
  /** How many requests it hits; all until `calm` when absent. */
  times?: number;
  delay?: number;
  status?: number;
  responseCode?: string;
  errorID?: string;
}
