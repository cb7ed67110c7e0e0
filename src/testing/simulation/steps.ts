/** One run of the app on a device, from its start until it is killed. */
export interface Run {
  killed: boolean;
}

/** So many turns that much else can overtake what takes them. */
export const long = 60;

interface Step {
  readonly run: Run;
  readonly take: () => Promise<void>;
}

/**
 * Whatever an app does beyond its own memory waits here for its turn. So a history can mix two devices and a
 * server in any order, and kill an app between any two steps.
 */
export class Steps {
  /** Counts the steps taken. */
  now = 0;
  /** What has happened, where somebody wants to know. */
  readonly log?: string[];
  private waiting: Step[] = [];

  constructor(log?: string[]) {
    this.log = log;
  }

  /** What is left of a killed app waits for ever. Slow work lets so many turns pass. */
  async turn<T>(run: Run, work: () => Promise<T> | T, turns = 1): Promise<T> {
    for (let turn = 1; turn < turns; turn++) await this.turn(run, () => undefined);
    return new Promise((resolve, reject) => {
      this.waiting.push({ run, take: async () => Promise.resolve().then(work).then(resolve, reject) });
    });
  }

  /** Takes one of the steps that wait, and says whether there was any. */
  async take(pick: number): Promise<boolean> {
    await this.settle();
    this.waiting = this.waiting.filter(({ run }) => !run.killed);
    const [step] = this.waiting.splice(pick % (this.waiting.length || 1), 1);
    this.now++;
    await step?.take();
    return !!step;
  }

  async takeAll(): Promise<void> {
    while (await this.take(0));
  }

  /** Lets all that the last step has set off run until it waits for a step again. */
  settle(): Promise<unknown> {
    // Between two steps there are only promises, and they are all done before the next tick.
    return new Promise((resolve) => process.nextTick(resolve));
  }
}

/** Lets also timers and the test runner have a turn, and failures that nobody has caught come to light. */
export function breathe(): Promise<unknown> {
  return new Promise((resolve) => setImmediate(resolve));
}

declare const process: { nextTick(work: (nothing: unknown) => void): void };
declare function setImmediate(work: (nothing: unknown) => void): void;
