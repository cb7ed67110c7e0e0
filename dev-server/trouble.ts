import { type Answer, refused } from './sign-on.ts';

/** A request that brought no usable answer. */
export class TransportFailure extends Error {
  /** An HTTP error status, or why there is none. */
  readonly status: number | 'lost' | 'silent';

  constructor(status: TransportFailure['status'], message: string) {
    super(message);
    this.status = status;
  }
}

/**
 * What a test can make go wrong:
 * - `error`: an HTTP error; nothing is stored
 * - `refuse`: a failure code instead of an answer; nothing is stored
 * - `refuse-records`: the server refuses these records, all when none is named, and stores the others
 * - `slow`: everything is done at once, but the answer comes `delay` milliseconds later
 * - `lose-answer`: everything is done, then the connection breaks
 * - `silent`: nothing is done and no answer ever comes; inside a test the time-out takes no time
 */
export type Trouble = Extent &
  (
    | { what: 'error'; status?: number }
    | { what: 'refuse'; responseCode?: string; errorID?: string }
    | { what: 'refuse-records'; identities?: string[] }
    | { what: 'slow'; delay: number }
    | { what: 'lose-answer' | 'silent' }
  );

interface Extent {
  /** Only requests to this path ("/v2/Feed/Post"); all when absent. */
  path?: string;
  /** How many requests it hits; all until `calm` when absent. */
  times?: number;
}

export async function inTrouble(trouble: Trouble | undefined, answer: () => Answer): Promise<Answer> {
  switch (trouble?.what) {
    case 'error':
      throw new TransportFailure(trouble.status ?? 500, 'The server has a fault');
    case 'silent':
      throw new TransportFailure('silent', 'No answer will ever come');
    case 'refuse': {
      const refusal = refused(trouble.responseCode ?? '-99', trouble.errorID ?? 'SERVER_REFUSED');
      return { ...refusal, logonResult: refusal };
    }
    case 'lose-answer':
      answer();
      throw new TransportFailure('lost', 'The connection broke');
    case 'slow': {
      const late = answer();
      await new Promise((resolve) => setTimeout(resolve, trouble.delay));
      return late;
    }
    default:
      return answer();
  }
}
