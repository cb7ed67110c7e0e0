/** Something that doesn't hold. */
export interface Fault {
  /** The same for all faults of its kind. */
  readonly what: string;
  /** What it takes, and what came of it. */
  readonly story: string;
  /** All that happened. */
  readonly log?: string;
}

/** `npm run simulate` reads these from the report of a test run. */
export interface FoundFault extends Fault {
  readonly seed: number;
}

const { SIMULATE } = (globalThis as { process?: { env: Record<string, string> } }).process?.env ?? {};

/** Plays what each seed brings, and goes on after a fault. `npm run simulate` asks for more seeds than usual. */
export function holdsFor(usual: string, what: string, play: (seed: number) => Promise<Fault | undefined>) {
  const [first, last] = (SIMULATE ?? usual).split(':').map(Number);
  it(`${what} (${first} to ${last})`, { timeout: 0 }, async ({ task }) => {
    const found: FoundFault[] = [];
    for (let seed = first; seed <= last; seed++) {
      const fault = await play(seed);
      if (fault) found.push({ seed, ...fault });
    }
    Object.assign(task.meta, { found });
    const stories = found.map(({ seed, story, log = '' }) => `Seed ${seed}: ${story}\n\n${log}`);
    if (stories.length) throw new Error(stories.join('\n\n'));
  });
}
