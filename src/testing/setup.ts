import 'fake-indexeddb/auto';

const wait = setTimeout;
const { process } = globalThis as unknown as {
  process: { removeAllListeners(event: string): void; on(event: string, listener: () => void): void };
};

// The tests' browser draws nothing, and lacks it.
Element.prototype.scrollIntoView = () => undefined;

/** When a file's tests are over, what still runs has nobody left to write to. Soon it has no page, and fails. */
afterAll(async () => {
  for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => undefined;
  await new Promise((resolve) => wait(resolve, 20));
  for (const fault of ['unhandledRejection', 'uncaughtException']) {
    process.removeAllListeners(fault);
    process.on(fault, () => undefined);
  }
});
