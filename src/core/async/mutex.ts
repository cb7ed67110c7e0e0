/** Runs work that shares a key one after the other, in the order of the calls. */
export class Mutex {
  private readonly last = new Map<string, Promise<unknown>>();

  /** Without keys, all work shares one. */
  async run<T>(work: () => Promise<T>, keys: readonly string[] = ['']): Promise<T> {
    const before = new Set(keys.map((key) => this.last.get(key)));
    const turn = Promise.allSettled(before).then(work);
    for (const key of keys) this.last.set(key, turn);
    try {
      return await turn;
    } finally {
      for (const key of keys) if (this.last.get(key) === turn) this.last.delete(key);
    }
  }
}
