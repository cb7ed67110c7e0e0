import { type Answer, refused } from './sign-on.ts';

/** A request that brought no usable answer: an HTTP error status, or 0 when the connection broke. */
export class TransportFailure extends Error {
  readonly status: number;

  constructor(status: number, message: string) {
    super(message);
    this.status = status;
  }
}

/** What a test can make go wrong. */
export type Trouble = {
  /** Only requests to this path ("/v2/Feed/Post"); all when absent. */
  path?: string;
  /** How many requests it hits; all until `calm` when absent. */
  times?: number;
} & (
  | /** An HTTP error; nothing is stored. */ { what: 'error'; status?: number }
  | /** A failure code for an answer; nothing is stored. */ {
      what: 'refuse';
      responseCode?: string;
      errorID?: string;
    }
  | /** These records are refused, all when none are named; the others are stored. */ {
      what: 'refuse-records';
      identities?: string[];
    }
  | /** All is done at once, but the answer comes `delay` milliseconds later. */ {
      what: 'slow';
      delay: number;
    }
  | /** All is done, then the connection breaks. */ { what: 'lose-answer' }
  | /** Nothing is done, and no answer ever comes. */ { what: 'silent' }
);

export async function inTrouble(trouble: Trouble | undefined, answer: () => Answer): Promise<Answer> {
  switch (trouble?.what) {
    case 'error':
      throw new TransportFailure(trouble.status ?? 500, 'The server has a fault');
    case 'silent':
      return new Promise(() => undefined);
    case 'refuse': {
      const refusal = refused(trouble.responseCode ?? '-99', trouble.errorID ?? 'SERVER_REFUSED');
      return { ...refusal, logonResult: refusal };
    }
    case 'lose-answer':
      answer();
      throw new TransportFailure(0, 'The connection broke');
    case 'slow': {
      const late = answer();
      await new Promise((resolve) => setTimeout(resolve, trouble.delay));
      return late;
    }
    default:
      return answer();
  }
}
